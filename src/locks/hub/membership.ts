import { confirm } from '../../app/alert';
import { ROOT_TYPE_SMART_LOOK } from '../../app/constants/kinds';
import { flashMessageShowError } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore, type RootState } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { askDevice } from '../../device/ask';
import { changeDevice } from '../../device/changes';
import { watchSilence } from '../../device/control';
import { checkOnline } from '../../device/DeviceStatus';
import { changeDataExtra } from '../../device/dataExtra';
import { extraOf } from '../../device/extraOf';
import { getAllDeviceByRoom } from '../../device/lookup';
import { MqttControlNew } from '../../device/mqtt/send';
import { updateInfoDeviceRoot } from '../../device/requests';
import { isOwenDevice } from '../../device/rights';
import { getTopicPubByTopicSub, getTopicSub } from '../../device/topics';
import { addressOf, hubOf } from '../slock/state';
import { HubLockCmd } from './HubLockCmd';

/** how many locks a hub takes */
const MOST_LOCKS = 8;

const belongsTo = (hub: DeviceRecord) => (lock: DeviceRecord) =>
  lock.root_type === ROOT_TYPE_SMART_LOOK && equalVal(extraOf(lock).hubId, hub.root_id);

export const locksOfHub = (hub: DeviceRecord, state: RootState = appStore.getState()) =>
  getAllDeviceByRoom(state.room.room).filter(belongsTo(hub));

/** Tells a hub to take a lock, or to let it go, and waits until it has. Fails with a text. */
async function tellHub(hub: DeviceRecord, lock: DeviceRecord, isToTake: boolean) {
  const mac = addressOf(lock);
  if (!mac) throw translate('HubLock.noAddress');
  const tell = isToTake ? HubLockCmd.getCmdAddZqLock : HubLockCmd.getCmdRemoveZqLock;
  watchSilence(hub);
  const { result } = await askDevice({
    device: hub,
    command: tell(lock.root_id, mac),
    send: MqttControlNew.sendCmd,
    timeout: 10_000,
  }).catch(() => {
    throw translate('deviceSilent', { nameDevice: hub.name });
  });
  if (equalVal(result, 0)) throw translate('HubLock.refused', { name: hub.name });
}

/** Notes whose lock it is. A lock has the topics of its hub; alone it has its own. */
async function keepMembership(lock: DeviceRecord, hub: DeviceRecord | null) {
  const { hubId, nameHub, mac } = extraOf(lock);
  const member = hub
    ? { hubId: hub.root_id, nameHub: hub.name, mac: addressOf(lock) }
    : { hubId: null, nameHub: null, mac: null };
  const own = getTopicSub(currentUser()?.id ?? '', lock.root_id);
  const topicSub = hub?.topicsub ?? own;
  const topicPub = hub?.topicpub ?? getTopicPubByTopicSub(own);
  await changeDataExtra(lock, (extra) => void Object.assign(extra, member));
  try {
    await updateInfoDeviceRoot(lock.root_id, { topicSub, topicPub });
  } catch (error) {
    const before = { hubId, nameHub, mac };
    await changeDataExtra(lock, (extra) => void Object.assign(extra, before)).catch(() => {});
    throw error;
  }
  const fields = { topicsub: topicSub, topicpub: topicPub, onlineLock: undefined };
  appStore.dispatch(changeDevice(lock, fields));
}

/**
 * Puts a lock into the care of a hub, out of that of another one. A hub that is offline cannot be told that it
 * has lost it. Fails with a text.
 */
export async function moveToHub(lock: DeviceRecord, hub: DeviceRecord) {
  if (locksOfHub(hub).length >= MOST_LOCKS) throw translate('HubLock.limitAddLockToHub');
  const before = hubOf(lock);
  if (![lock, hub, before ?? hub].every(isOwenDevice)) throw translate('noOwenDevice');
  const giver = before && checkOnline(before) ? before : undefined;
  if (giver) await tellHub(giver, lock, false);
  try {
    await tellHub(hub, lock, true);
  } catch (error) {
    // It goes back, or else stands alone: nobody is to believe that a hub still looks after it.
    if (giver)
      await tellHub(giver, lock, true)
        .catch(() => keepMembership(lock, null))
        .catch(() => {});
    throw error;
  }
  await keepMembership(lock, hub);
  MqttControlNew.sendCmd(hub, HubLockCmd.getCmdGetInfoZqLock(lock.root_id));
}

export const confirmLeaving = (lock: DeviceRecord) =>
  confirm({
    title: translate('HubLock.conFirmDelete'),
    message: translate('HubLock.deleteLock', { name: lock.name }),
    ok: translate('group.takeOut'),
    cancel: translate('cancel'),
    destructive: true,
  });

/** Takes a lock out of its hub's care; a hub that is offline is not told. Fails with a text. */
export async function leaveHub(lock: DeviceRecord) {
  const hub = hubOf(lock);
  if (hub && checkOnline(hub)) await tellHub(hub, lock, false);
  await keepMembership(lock, null);
}

/** A lock is gone: its hub need not look for it, and takes another one in its place. */
export function freeHub(lock: DeviceRecord) {
  const hub = hubOf(lock);
  if (hub)
    tellHub(hub, lock, false).catch(() => {
      // It has no key to the lock's next owner either way.
    });
}

/** A hub is gone: its locks stand alone again. */
export async function freeLocks(hub: DeviceRecord) {
  for (const lock of locksOfHub(hub)) await keepMembership(lock, null).catch(flashMessageShowError);
}
