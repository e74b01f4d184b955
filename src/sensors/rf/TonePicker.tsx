import { View } from 'react-native';
import { ChoiceRow } from '../../components/rows/ChoiceRow';
import type { ChoicePickerProps } from '../../device/family/actions';
import { sendCommand } from '../../device/reach/send';
import { toneCommand } from './sound';

/** Selects a tone for a hub. The hub plays the selected tone as a preview. */
export const TonePicker = ({ device, from, value, onChange }: ChoicePickerProps<string>) => (
  <View role="radiogroup">
    {from.choices(device).map((tone: string) => (
      <ChoiceRow
        key={tone}
        role="radio"
        isChosen={tone === value}
        text={from.textOf(device, tone)}
        onPress={() => {
          onChange(tone);
          sendCommand(device, toneCommand(tone));
        }}
      />
    ))}
  </View>
);
