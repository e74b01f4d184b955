import { ROOT_TYPE_DRIVER_LED } from '../app/constants/kinds';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id, Numeric, RoomRecord, UserRecord } from '../app/records';
import { appStore } from '../app/store';
import { updateDataExtraLed } from '../device/dataExtra';
import { extraOf } from '../device/extraOf';
import { getAllDeviceByRoom } from '../device/lookup';
import { addAndNote } from '../device/registrars';
import { addDeviceRootForDled, updateInfoDeviceList } from '../device/requests';
import { getTopicPubByTopicSub, getTopicSub } from '../device/topics';

/** `type_user` of a lamp in a LED network */
const LAMP_ICON = 26;

/** Where a lamp stands in its network, as the server keeps it in `data_extra`. */
export interface LampPlace {
  netkey: string;
  index: number;
  ledRole: number;
  /** of the network, among those of the house */
  uuid?: Numeric;
  /** the Wi-Fi in which its root is */
  ssid?: string;
}

/** The first free "led n" of a network. */
function generateUniqueLedName(
  rooms: readonly RoomRecord[] | null,
  netKey: unknown,
  start: number,
): string {
  const taken = new Set(
    getAllDeviceByRoom(rooms)
      .filter(({ root_id }) => root_id.includes(ROOT_TYPE_DRIVER_LED))
      .filter((device) => equalVal(extraOf(device).netkey, netKey))
      .map(({ name }) => name),
  );
  let number = start;
  while (taken.has(`led ${number}`)) number++;
  return `led ${number}`;
}

/** The server takes a new lamp, or a switch of lamps, into its network. */
export function registerLamp(
  user: UserRecord,
  rootId: string,
  place: LampPlace,
): Promise<DeviceRecord[]> {
  const { netkey, index, ledRole } = place;
  const topicSub = getTopicSub(user.id, rootId, netkey);
  const topicPub = getTopicPubByTopicSub(topicSub);
  return addAndNote(
    { rootId, topicSub, topicPub },
    ({ id }) => updateDataExtraLed(user, id, { ...place }),
    async () => {
      const request = addDeviceRootForDled(
        user,
        rootId,
        topicSub,
        topicPub,
        netkey,
        index,
        ledRole,
        ROOT_TYPE_DRIVER_LED,
      );
      return (await request).data;
    },
  );
}

/** Lamps are many: they get a number for a name, and can be called otherwise later. */
export function nameLamp(
  user: UserRecord,
  lamp: DeviceRecord,
  { netkey, index }: LampPlace,
  name = generateUniqueLedName(appStore.getState().room.room, netkey, index),
  room_id: Id | undefined = lamp.room_id,
) {
  const row = { device_id: lamp.id, name, type_user: LAMP_ICON, room_id };
  return updateInfoDeviceList(user, lamp.root_id, [row]);
}
