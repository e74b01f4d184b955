import {
  ROOT_TYPE_GATEWAY,
  ROOT_TYPE_IR_CHILD_V2,
  ROOT_TYPE_IR_WIFI_V2,
} from '../app/constants/kinds';
import type { DeviceRecord } from '../app/records';
import { allKinds, isOf, kindOf } from './kinds';
import { convertTypeLanToRootTypeWifi, isDeviceLan } from './lan/gateway';

const fansWithRemote = isOf('ceilingFan', 'infraredFan');

/**
 * The member of a device's frames that holds their code: mostly its kind, for devices behind another one
 * the kind of that one. `lanAsWifi`: gateway switches answer in the words of Wi-Fi switches once the
 * gateway layer has translated them. `sensorAsGateway`: sensors without a hub are spoken to as a gateway.
 */
export function getRootType(
  device: DeviceRecord,
  lanAsWifi = false,
  sensorAsGateway = false,
): string {
  const { root_type: kind } = device;
  const row = kindOf(kind);
  const isOpenSensor = row?.worksAlone || row?.sort === 'stairSensor';
  if (sensorAsGateway && isOpenSensor) return ROOT_TYPE_GATEWAY;
  if (row?.frameKey) return row.frameKey;
  if (lanAsWifi && isDeviceLan(kind)) return convertTypeLanToRootTypeWifi(device);
  if (kind !== ROOT_TYPE_IR_CHILD_V2) return kind;
  const hub = device.irchild_root_id?.value ?? '';
  const fan = allKinds().find((one) => fansWithRemote(one.kind) && hub.includes(one.kind));
  return fan?.kind ?? ROOT_TYPE_IR_WIFI_V2;
}
