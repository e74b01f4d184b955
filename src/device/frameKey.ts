import { ROOT_TYPE_GATEWAY } from '../app/constants/kinds';
import type { DeviceRecord } from '../app/records';
import { allKinds, isOf, kindOf } from './kinds';
import { convertTypeLanToRootTypeWifi, isDeviceLan } from './lan/gateway';

const fansWithRemote = isOf('ceilingFan', 'infraredFan');
/** The fan that sends for an infrared remote. */
const fanWith = ({ irchild_root_id: hub }: DeviceRecord) =>
  allKinds().find(({ kind }) => fansWithRemote(kind) && hub?.value.includes(kind));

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
  const fan = row?.isSentByFans && fanWith(device);
  if (fan) return fan.kind;
  if (row?.frameKey) return row.frameKey;
  return lanAsWifi && isDeviceLan(kind) ? convertTypeLanToRootTypeWifi(device) : kind;
}
