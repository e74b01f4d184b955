import type { UserRecord } from '../../app/records';
import { getRootTypeByRootID } from '../../bluetooth/adverts';
import { BluetoothConfigCmd } from '../../bluetooth/configuration';
import { type DevicePlace, familyOf } from '../../device/family/family';
import type { Registration } from '../../device/family/newDevice';
import { frameText, whole } from '../../device/frames/frame';
import { kindHasSort } from '../../device/kinds/kinds';
import { getDeviceListByRootID } from '../../device/records/lookup';
import { currentRooms } from '../../device/records/rooms';
import type { HomeWifi } from '../common/deviceServer';
import {
  createTopicForDeviceAndCheckRestore,
  createTopicForDeviceAndCheckRestoreV6,
  type DeviceTopicInfo,
  groupSettingsOf,
} from '../common/topics';

export interface DeviceSettings {
  topics: DeviceTopicInfo;
  /** set for device types with their own registration request */
  registration?: Registration;
  /** the command with the settings */
  command: string;
}

const command = (members: object) =>
  frameText({ cmd: BluetoothConfigCmd.KEY_SET_INFO, ...members });

const isLockHub = kindHasSort('lockHub');
/**
 * Creates the command with the Wi-Fi network and the topics. If a lock hub is set up again, `rs` makes it keep its
 * locks.
 */
function plainSettings(user: UserRecord, rootId: string, { wifiName, wifiPass }: HomeWifi) {
  const topics = createTopicForDeviceAndCheckRestore(user, rootId, currentRooms());
  const { topicPub: pub, topicSub: sub, isRestoreDevice } = topics;
  const isKnownHub = isRestoreDevice && isLockHub(getRootTypeByRootID(rootId));
  const members = { pub, sub, ssid: wifiName, pass: wifiPass, ...(isKnownHub && { rs: 1 }) };
  return { topics, command: command(members) };
}

/**
 * Creates a command that also contains the device's position in its group. Omit `place` if the device is set up again,
 * so that it keeps its position.
 */
export function groupSettings(
  user: UserRecord,
  rootId: string,
  { wifiName: ssid, wifiPass: pass }: HomeWifi,
  place?: DevicePlace,
): DeviceSettings {
  const topics = createTopicForDeviceAndCheckRestoreV6(
    user,
    rootId,
    currentRooms(),
    place?.netkey ?? '',
  );
  const { netkey, index, uuid } = groupSettingsOf(topics, place);
  const u = whole(topics.userId);
  return {
    topics,
    registration: place?.registrationIn(ssid),
    command: command({ netkey, index, u, uuid, ssid, pass }),
  };
}

/**
 * Creates the settings for a device. If devices of this kind work in groups, such as LED drivers, a new one starts its
 * own group.
 */
export async function settingsFor(
  user: UserRecord,
  rootId: string,
  wifi: HomeWifi,
): Promise<DeviceSettings> {
  const kind = getRootTypeByRootID(rootId);
  const groups = familyOf(kind)?.groups;
  if (!groups) return plainSettings(user, rootId, wifi);
  const isKnown = getDeviceListByRootID(rootId).length > 0;
  return groupSettings(user, rootId, wifi, isKnown ? undefined : (await groups.newGroup())(kind));
}
