import { View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { useTheme } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import type { ChoicePickerProps } from '../../device/orders';
import { CustomSlider } from '../CustomSlider';
import { InfoRow } from '../InfoRow';
import { TextView } from '../TextView';
import { ChoiceList } from './ChoiceList';

/** percent */
const STEP = 5;

/** What a device does, chosen in the way of its family or out of a list. */
export function ChoicePicker(props: ChoicePickerProps<unknown>) {
  const { device, from, value, onChange } = props;
  const palette = useTheme();
  const Picker = from.picker?.();
  if (Picker) return <Picker {...props} />;
  if (from.openPicker)
    return (
      <InfoRow
        icon="gesture-tap"
        title="action"
        sub={
          value === undefined
            ? translate('selectAction')
            : (from.fullTextOf ?? from.textOf)(device, value)
        }
        onPress={() => from.openPicker?.(device, value, onChange)}
      />
    );
  return (
    <>
      <ChoiceList {...props} />
      {typeof value === 'number' ? (
        <View style={{ alignItems: 'center', paddingBottom: space.s }}>
          <CustomSlider
            aria-label={from.textOf(device, value)}
            theme={palette}
            showIcon={false}
            min={0}
            max={100}
            sliderLength={0.75 * WIDTH_SCREEN}
            value={value}
            onValueChange={(percent) => onChange(Math.round(percent / STEP) * STEP)}
          />
          {from.shareHint ? (
            <TextView
              text={translate(from.shareHint)}
              style={{
                marginTop: space.s,
                marginHorizontal: space.l,
                fontSize: fontSize.small,
                textAlign: 'center',
                color: palette.textSubTitle,
              }}
            />
          ) : null}
        </View>
      ) : null}
    </>
  );
}
