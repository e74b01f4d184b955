import { View } from 'react-native';
import { DLED_MIN_BRIGHTNESS } from '../../app/constants/lighting';
import { space } from '../../app/theme/tokens';
import { ChoiceList } from '../../components/pickers/ChoiceList';
import type { ChoicePickerProps } from '../../device/orders';
import type { TimedLight } from '../timers';
import { DledSliderTopic } from './DledSliderTopic';

export const lights = [
  { light: 'brightness', member: 'pcn', least: DLED_MIN_BRIGHTNESS },
  { light: 'warmth', member: 'color', least: 0 },
] as const;

/** What lights do at another time, and how bright and warm their light is then. */
// biome-ignore lint/suspicious/noExplicitAny: lamps and stairs have other choices beside a light
export function LightTimerPicker(props: ChoicePickerProps<any>) {
  const { value, onChange } = props;
  const given: TimedLight = typeof value === 'object' ? value : {};
  return (
    <>
      <ChoiceList {...props} />
      <View style={{ gap: space.m, paddingHorizontal: space.l }}>
        {lights.map(({ light, member, least }) =>
          given[member] === undefined ? null : (
            <DledSliderTopic
              key={light}
              light={light}
              initValue={given[member]}
              miniumValue={least}
              setValue={(percent) => onChange({ ...given, [member]: percent })}
            />
          ),
        )}
      </View>
    </>
  );
}
