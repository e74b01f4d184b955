import { type ReactNode, useRef, useState } from 'react';
import { KEY_NAME_CHOOSE_FOR_DEVICE } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { AppActionSheet } from '../../components/sheets/AppActionSheet';
import type { SheetHandle } from '../../components/sheets/Sheet';
import type { DeviceChoices } from '../../device/orders';

export interface Question {
  device: DeviceRecord;
  /** what is chosen from; one with a picker of its own gets a screen */
  from: DeviceChoices;
  value: unknown;
  onChoose: (choice: unknown) => void;
  /** offered where there is something to take back */
  onRemove?: () => void;
}

/**
 * Asks what a device shall do, or what it has to report: in a sheet, or on a screen where there is more to choose.
 * The sheet is to be drawn by the caller.
 */
export function useChoosing(): { ask: (question: Question) => void; sheet: ReactNode } {
  const sheet = useRef<SheetHandle>(null);
  const [question, setQuestion] = useState<Question>();
  const openPicker = ({ device, from, value, onChoose }: Question) =>
    from.openPicker?.(device, value, onChoose);
  const ask = (next: Question) => {
    const { from, onRemove } = next;
    if (from.picker) return RootNavigator.navigate(KEY_NAME_CHOOSE_FOR_DEVICE, next);
    if (from.openPicker && !onRemove) return openPicker(next);
    setQuestion(next);
    sheet.current?.open();
  };
  const { device, from, value, onChoose, onRemove } = question ?? {};
  const choices = (device && from?.choices(device)) ?? [];
  const options = [
    ...(question && device && from?.openPicker
      ? [{ text: from.textOf(device, value), run: () => openPicker(question) }]
      : []),
    ...choices.map((choice) => ({
      text: (device && from?.textOf(device, choice)) ?? '',
      run: () => onChoose?.(choice),
    })),
    ...(onRemove ? [{ text: translate('deleteSelect'), destructive: true, run: onRemove }] : []),
    { text: translate('cancel'), run: () => {} },
  ];
  return {
    ask,
    sheet: (
      <AppActionSheet
        ref={sheet}
        title={device?.name}
        options={options}
        cancelButtonIndex={options.length - 1}
        onSelect={(index) => options[index]?.run()}
      />
    ),
  };
}
