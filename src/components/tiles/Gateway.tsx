import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { checkOnline } from '../../device/DeviceStatus';
import { FunctionCustom } from '../../device/FunctionCustom';
import { ImageRegistry } from '../pictures/ImageRegistry';
import { getListDeviceLan } from './childCount';
import { getDeviceStatusColor } from './connection';
import { longPressTile, pressHub } from './press';
import { TileFrame } from './TileFrame';

const { iconLanOn, iconLanOff, rfOnl, rfOff } = ImageRegistry;

/** The tile of a gateway or radio hub, with the number of devices behind it. */
export function Gateway({ device }: { device: DeviceRecord }) {
  const count = useAppSelector((state) => getListDeviceLan(state, device));
  const [online, offline] = FunctionCustom.isTypeHsRf(device.root_type)
    ? [rfOnl, rfOff]
    : [iconLanOn, iconLanOff];
  return (
    <TileFrame
      device={device}
      connection={checkOnline(device) ? online : offline}
      connectionColor={getDeviceStatusColor(device)}
      status={`${translate('swStair.deviceChild')}: ${count}`}
      onPress={() => pressHub(device.id)}
      onLongPress={() => longPressTile(device.id)}
    />
  );
}
