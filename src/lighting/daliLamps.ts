import { showAlert } from '../app/alert';
import { LED_CHILD, ROOT_TYPE_DRIVER_LED } from '../app/constants/kinds';
import { flashMessageShowError, messageOf, ToastJS } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, RoomRecord, UserRecord } from '../app/records';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { oneByOne } from '../app/waiting';
import { changeDataExtra, updateDataExtraLed } from '../device/dataExtra';
import { extraOf } from '../device/extraOf';
import type { Frame } from '../device/family';
import { fetchListRoom } from '../device/loading';
import { getAllDeviceByRoom, getDeviceListByRootID } from '../device/lookup';
import {
  addDeviceRootForDled,
  updateInfoDeviceList,
  updateInfoDeviceListDriverLed,
} from '../device/requests';
import { addDaliNodeInfo } from './slices';

/** `type_user` of a lamp in a LED network */
export const LAMP_ICON = 26;
/** how the server refuses a device that was never made known to it */
const NOT_REGISTERED = 'Thiết bị chưa được đăng ký!';

/** The first free "led n" of a network. */
export function generateUniqueLedName(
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

const topicsOf = (user: UserRecord, rootId: string, netKey: string) => {
  const topic = `u/${user.id}/${rootId}/${netKey}`;
  return [topic, `${topic}/ok`] as const;
};

interface Node {
  root_id: string;
  idx: number;
  name?: string;
}

/** A lamp of the house that its master has found anew keeps its name and its room. */
async function restore(user: UserRecord, known: readonly DeviceRecord[], node: Node, place: Place) {
  await updateInfoDeviceListDriverLed(user, node.root_id, place.netkey, node.idx, LED_CHILD);
  for (const lamp of known)
    await changeDataExtra(lamp, (extra) => {
      Object.assign(extra, place);
    });
  ToastJS.show(translate('configRestoreDeviceSuccess'));
}

interface Place {
  netkey: string;
  index: number;
  ledRole: number;
  uuid: unknown;
}

async function register(user: UserRecord, node: Node, place: Place) {
  const { root_id, idx } = node;
  const { netkey } = place;
  const { data } = await addDeviceRootForDled(
    user,
    root_id,
    ...topicsOf(user, root_id, netkey),
    netkey,
    idx,
    LED_CHILD,
    ROOT_TYPE_DRIVER_LED,
  );
  const [lamp] = data;
  if (!lamp) return;
  await updateDataExtraLed(user, lamp.id, { ...place });
  const name = node.name || generateUniqueLedName(appStore.getState().room.room, netkey, idx);
  const row = { device_id: lamp.id, name, type_user: LAMP_ICON, room_id: lamp.room_id };
  await updateInfoDeviceList(user, root_id, [row]).catch(() => {});
}

const inTurn = oneByOne();
let waiting = 0;

async function add(master: DeviceRecord, node: Node) {
  const user = currentUser();
  if (!user) return;
  const { netkey = '', uuid } = extraOf(master);
  const place: Place = { netkey, index: node.idx, ledRole: LED_CHILD, uuid };
  const known = getDeviceListByRootID(node.root_id);
  try {
    if (known.length > 0) await restore(user, known, node, place);
    else await register(user, node, place);
  } catch (error) {
    const message = messageOf(error);
    if (message !== NOT_REGISTERED) flashMessageShowError(error);
    else showAlert({ title: translate('error'), message, buttons: [{ text: translate('done') }] });
  }
}

/**
 * A DALI master has found a lamp on its line. The phone that looks for lamps registers them, one after the
 * other, and loads the house once all are there.
 */
export function daliLampFound(master: DeviceRecord, frame: Frame) {
  const { root_id, idx, name, u } = frame as Frame & Node & { u?: unknown };
  const isOwn = u === undefined || equalVal(u, currentUser()?.id);
  if (appStore.getState().dLed.stepScanDled !== 1 || !isOwn || !root_id) return;
  appStore.dispatch(addDaliNodeInfo({ index: idx, root_id, name }));
  waiting++;
  inTurn(() => add(master, { root_id, idx, name })).finally(() => {
    waiting--;
    if (waiting === 0) appStore.dispatch(fetchListRoom('DALI lamps'));
  });
}
