import type { ReactNode } from 'react';
import type { ResultHandle } from '../../app/navigation/screenResult';
import type { DeviceRecord } from '../../app/records';
import type { TextKey } from '../../app/texts/translate';
import type { Frame } from './messages';

/**
 * The selected action or state: a word, number or object that the device's family interprets. All switches support
 * "on" and "off"; states are usually numbers.
 */
export type ActionChoice = string | number | object;

/** Options that users can choose for a device. */
export interface DeviceChoices<Choice = ActionChoice> {
  /** Options, the most common first. A number is a percentage, which users can adjust. */
  choices(device: DeviceRecord): readonly Choice[];
  /** Custom editor, instead of the list. */
  picker?: () => ChoicePicker<Choice>;
  /** Sliders for options that need more than a choice, such as a brightness. */
  sliders?: { isFor(choice: Choice): boolean; view: () => ChoicePicker<Choice> };
  /** Opens another screen, instead of the list. */
  openPicker?(
    device: DeviceRecord,
    picked: Choice | undefined,
    resultHandle: ResultHandle<Choice>,
  ): void;
  /** Short text for lists. */
  textOf(device: DeviceRecord, choice: Choice): string;
  /** Full text, for places with more space than a list. */
  fullTextOf?(device: DeviceRecord, choice: Choice): string;
  /** Hint below a percentage slider. */
  shareHint?: TextKey;
}

export interface ChoicePickerProps<Choice> {
  device: DeviceRecord;
  /** The options to choose from. */
  from: DeviceChoices<Choice>;
  value: Choice | undefined;
  onChange(choice: Choice): void;
}

/**
 * A component. The type comes from a method, because TypeScript then accepts pickers for different types of choices in
 * one list.
 */
type ChoicePicker<Choice> = { render(props: ChoicePickerProps<Choice>): ReactNode }['render'];

/** What a device can do in a timer, scene or automation. */
export interface DeviceActions<Choice = ActionChoice> extends DeviceChoices<Choice> {
  /**
   * The command to store and send later, with its `source` (`KEY_ACTION_...`). Undefined if the device has no such
   * command.
   */
  command(device: DeviceRecord, choice: Choice, source: number): string | undefined;
  /** Translated reason why a stored command can't be sent now. Only this phone checks it, just before sending. */
  blockedReason?(device: DeviceRecord, stored: Frame): string | undefined;
  /** Action in suggested automations, for devices without a list of choices. */
  defaultChoice?(device: DeviceRecord): Choice;
  /**
   * Converts a stored command back to a choice. Gateways and device clocks store only the number from `code`: pass this
   * number as `{ action }`.
   */
  read(device: DeviceRecord, stored: Frame): Choice | undefined;
  /**
   * The number that stands for this choice in automations on a gateway and in timers on the device. Undefined if only
   * the server can run the choice.
   */
  code?(device: DeviceRecord, choice: Choice): number | undefined;
}
