import type { Load } from '../app/load';
import type { Asker } from '../app/navigation/asker';
import type { DeviceRecord } from '../app/records';
import type { TextKey } from '../app/texts/translate';
import type { Frame } from './family';

/**
 * What was chosen for a device: a word, a number or a record, which its family reads. All that can be switched knows
 * the orders "on" and "off"; what it reports is mostly a number.
 */
export type Chosen = string | number | object;

/** What a person can choose about a device. */
// biome-ignore lint/suspicious/noExplicitAny: each family types its own choices
export interface DeviceChoices<Choice = any> {
  /** What a list offers; the first is the most usual. In orders a number is a share in percent, to be changed. */
  choices: (device: DeviceRecord) => readonly Choice[];
  /** chooses in a way of its own, in place of the list */
  picker?: Load<ChoicePickerProps<Choice>>;
  /** sets in a sheet, beside the words of the list, what is no word: how bright a lamp shall be */
  sliders?: { isFor: (choice: Choice) => boolean; view: Load<ChoicePickerProps<Choice>> };
  /** chooses on another screen, in place of the list */
  openPicker?: (device: DeviceRecord, picked: Choice | undefined, asker: Asker<Choice>) => void;
  /** in words */
  textOf: (device: DeviceRecord, choice: Choice) => string;
  /** the same with all that lists have no room for */
  fullTextOf?: (device: DeviceRecord, choice: Choice) => string;
  /** what people should know of a share in percent */
  shareHint?: TextKey;
}

export interface ChoicePickerProps<Choice> {
  device: DeviceRecord;
  /** what is chosen from */
  from: DeviceChoices<Choice>;
  value: Choice | undefined;
  onChange: (choice: Choice) => void;
}

/** What a device can be told to do at another time: by a timer, a scene or an automation. */
// biome-ignore lint/suspicious/noExplicitAny: each family types its own choices
export interface DeviceOrders<Choice = any> extends DeviceChoices<Choice> {
  /**
   * The command that is kept and sent at the time, with its `source` (`KEY_ACTION_...`); none when the device has
   * nothing like it.
   */
  command: (device: DeviceRecord, choice: Choice, source: number) => string | undefined;
  /** Why a stored command must not be sent now, in words; asked when this phone sends it. */
  whyNot?: (device: DeviceRecord, stored: Frame) => string | undefined;
  /** what an idea for an automation proposes, where nothing is listed */
  usual?: (device: DeviceRecord) => Choice;
  /** what a stored command does, or a code of the device's gateway or clock (`action`) */
  read: (device: DeviceRecord, stored: Frame) => Choice | undefined;
  /** The code by which its gateway or its own clock does the same; none for what only the server can do. */
  code?: (device: DeviceRecord, choice: Choice) => number | undefined;
}
