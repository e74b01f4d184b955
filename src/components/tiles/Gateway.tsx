import { useAppSelector } from '../../app/store';
import { labelled } from '../../app/texts/translate';
import { FunctionCustom } from '../../device/kinds/FunctionCustom';
import { checkOnline } from '../../device/records/DeviceStatus';
import { ImageRegistry } from '../pictures/ImageRegistry';
import { getListDeviceLan } from './childCount';
import { getDeviceStatusColor, isBadlyConnected } from './connection';
import { longPressTile, pressHub } from './press';
import { statusOf, type TileProps } from './SwitchView';
import { TileFrame } from './TileFrame';

const { iconLanOff, rfOff } = ImageRegistry;

/** Tile of a gateway or radio hub. While it is online, the tile shows the number of its child devices. */
export function Gateway({ device, room }: TileProps) {
  const count = useAppSelector((state) => getListDeviceLan(state, device));
  const offline = FunctionCustom.isTypeHsRf(device.root_type) ? rfOff : iconLanOff;
  return (
    <TileFrame
      device={device}
      room={room}
      connection={isBadlyConnected(device) ? offline : undefined}
      connectionColor={getDeviceStatusColor(device)}
      status={checkOnline(device) ? labelled('device', count) : statusOf(device).text}
      onPress={() => pressHub(device.id)}
      onLongPress={() => longPressTile(device.id)}
    />
  );
}
