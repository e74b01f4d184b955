import { View } from 'react-native';
import { isIpadOrTablet } from '../../app/helpers/phone';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { checkOnline, DeviceStatus } from '../../device/DeviceStatus';
import type { TileCorner } from '../../device/family';
import { CustomSwitch } from '../CustomSwitch';
import { getDeviceStatusColor, getLevelWifi, ViewShowWifi } from './connection';
import { tileOf } from './kindTiles';
import { longPressTile, pressTile } from './press';
import { TileFrame } from './TileFrame';
import { Mark } from './TileMarks';

const { DEVICE_UPDATING } = DeviceStatus;

/** The state of a device in a word. */
export function statusOf(device: DeviceRecord): string {
  const { isAlarm, statusText, isOn, corner } = tileOf(device);
  if (isAlarm?.(device)) return translate('tile.alarm');
  if (device.status === DEVICE_UPDATING) return translate('tile.updating');
  if (!checkOnline(device)) return translate('offline');
  if (statusText) return statusText(device);
  const place = corner?.(device);
  if (!place || !('isOn' in place)) return translate('online');
  return translate(isOn?.(device) ? 'on' : 'off');
}

function Corner({ device, corner }: { device: DeviceRecord; corner: TileCorner }) {
  const palette = useTheme();
  if (!('isOn' in corner)) return <Mark {...corner} />;
  const { isOn, onPress } = corner;
  const look = {
    value: isOn,
    size: isIpadOrTablet() ? 'medium' : 'small',
    activeColor: checkOnline(device) ? palette.main : palette.iconDeviceOffline,
  } as const;
  if (onPress) return <CustomSwitch {...look} aria-label={device.name} onValueChange={onPress} />;
  // The tile as a whole is the switch; this one shows where it stands.
  return (
    <View aria-hidden style={{ pointerEvents: 'none' }}>
      <CustomSwitch {...look} disabled />
    </View>
  );
}

/** The tile of every device that is no hub. */
export function SwitchView({ device }: { device: DeviceRecord }) {
  const tile = tileOf(device);
  const corner = tile.corner?.(device);
  const isSwitch = corner && 'isOn' in corner && !corner.onPress;
  return (
    <View>
      <TileFrame
        device={device}
        isOn={checkOnline(device) && tile.isOn?.(device)}
        role={isSwitch ? 'switch' : 'button'}
        aria-checked={isSwitch ? corner.isOn : undefined}
        connection={getLevelWifi(device)}
        connectionColor={getDeviceStatusColor(device)}
        status={statusOf(device)}
        corner={corner && <Corner device={device} corner={corner} />}
        onPress={() => pressTile(device.id)}
        onLongPress={() => longPressTile(device.id)}
      />
      <ViewShowWifi device={device} />
    </View>
  );
}
