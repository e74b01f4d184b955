import { memo } from 'react';
import type { DeviceRecord } from '../../app/records';
import { size } from '../../app/theme/metrics';
import { useTheme } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { getColorBackgroundDevice, getColorIconDevice } from '../../components/deviceColors';
import { IconDeviceView } from '../../components/IconDeviceView';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { useShownDevice } from '../../components/tiles/ItemDevice';
import { CreateStyleRoom } from '../../components/tiles/listStyles';
import { onLongPressDevice, onPressDevice, saveActionHistory } from '../../device/control';

interface ItemDeviceBigProps {
  device: Pick<DeviceRecord, 'id'>;
  /** it is only looked at, and fills its place */
  disableTouch?: boolean;
}

/** Picture and name of a device in a square. */
export const ItemDeviceBig = memo(
  function ItemDeviceBig({ device: { id }, disableTouch }: ItemDeviceBigProps) {
    const { viewBig } = CreateStyleRoom(useTheme());
    const device = useShownDevice(id);
    if (!device) return null;
    return (
      <Touch
        aria-label={device.name}
        disabled={disableTouch}
        onPress={() => {
          onPressDevice(device);
          saveActionHistory(device);
        }}
        onLongPress={() => {
          onLongPressDevice(device);
          saveActionHistory(device);
        }}
        style={[
          viewBig,
          {
            borderRadius: radius.l,
            gap: space.s,
            backgroundColor: getColorBackgroundDevice(device),
          },
          disableTouch && { width: '100%', height: '100%' },
        ]}
      >
        <IconDeviceView device={device} size={(viewBig.width as number) / 2} />
        <TextView
          text={device.name}
          numberOfLines={1}
          style={{
            fontSize: size(11),
            paddingHorizontal: space.xs,
            color: getColorIconDevice(device),
          }}
        />
      </Touch>
    );
  },
  (previous, next) =>
    previous.device.id === next.device.id && previous.disableTouch === next.disableTouch,
);
