import { View } from 'react-native';
import type { SvgDrawing } from '../../app/drawing';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { useTheme } from '../../app/theme/theme';
import { fontWeight } from '../../app/theme/tokens';
import { IconView } from '../IconView';
import { SvgRegistry } from '../pictures/SvgRegistry';
import { TextView } from '../TextView';

const { percent0, percent10, percent50, percent80, percentFull } = SvgRegistry.CTTB;

/** The tank of a pump with the water at the level of a float, 0 to 4. */
export const floatPicture = (level: unknown): SvgDrawing =>
  [percent0, percent10, percent50, percent80, percentFull].find((_, at) => equalVal(level, at)) ??
  percent0;

interface FloatProps {
  /** level of the float */
  value?: Numeric;
  device: DeviceRecord;
  /** number of the float, 1 or 2 */
  index: number;
  size?: number;
}

/** The level of a pump's float, for the head of its screen and for lists. */
export function ItemBuoyView({ value, device, index, size = 35 }: FloatProps) {
  // In this mode the pump has one float.
  if (equalVal(device.buoyMode, 1) && index === 2) return null;
  return <IconView svgComponent={floatPicture(value)} iconSize={size} iconStyle={{ margin: 0 }} />;
}
export const ItemBuoyItemDeviceView = (props: FloatProps) => <ItemBuoyView {...props} size={17} />;

/** A measured value in a circle, under its icon. */
export function ItemThsView({ value, icon }: { value: string; icon: string }) {
  const palette = useTheme();
  const side = WIDTH_SCREEN / 3.5;
  return (
    <View
      style={{
        width: side,
        height: side,
        borderRadius: side / 2,
        padding: 14,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: palette.item,
      }}
    >
      <IconView icon={icon} iconSize={40} iconStyle={{ margin: 0 }} />
      <TextView text={value} style={{ fontSize: 18, fontWeight: fontWeight.heavy }} />
    </View>
  );
}
