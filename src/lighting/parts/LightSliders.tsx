import { View } from 'react-native';
import { space } from '../../app/theme/tokens';
import type { ChoicePickerProps } from '../../device/orders';
import type { TimedLight } from '../timers';
import { DledSliderTopic } from './DledSliderTopic';
import { lights } from './LightTimerPicker';

export const isLight = (choice: unknown): choice is TimedLight =>
  typeof choice === 'object' && !!choice && ('pcn' in choice || 'color' in choice);

/** How bright and how warm a light shall be. What is not touched stays as it is, where the lamp can do that. */
// biome-ignore lint/suspicious/noExplicitAny: lamps and stairs have other choices beside a light
export function LightSliders({ device, from, value, onChange }: ChoicePickerProps<any>) {
  const offered = from.choices(device).filter(isLight);
  const isFree = offered.some((choice) => Object.keys(choice).length === 1);
  const given: TimedLight = isLight(value) ? value : isFree ? {} : (offered[0] ?? {});
  return (
    <View style={{ gap: space.m, paddingHorizontal: space.l }}>
      {lights
        .filter(({ member }) => offered.some((choice) => choice[member] !== undefined))
        .map(({ light, member, least }) => (
          <DledSliderTopic
            key={light}
            light={light}
            initValue={given[member]}
            isOptional={isFree}
            miniumValue={least}
            setValue={(percent) => onChange({ ...given, [member]: percent })}
          />
        ))}
    </View>
  );
}
