import { useSyncExternalStore } from 'react';
import { confirm } from '../../app/alert';
import { flashMessageShowSuccess, flashMessageShowWarning } from '../../app/flash';
import { isAndroid } from '../../app/helpers/phone';
import { openWifiSetting } from '../../app/permissions';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { sendToDevice } from '../../device/ask';
import { getDeviceById } from '../../device/lookup';
import { network } from '../../platform/network';
import { ownModules } from '../../platform/ownModules';
import { wifi } from '../../platform/wifi';
import { DoorCmd } from '../commands';
import { wifiPasswordOf } from './password';

// A door that the internet does not reach can still be driven by a phone in front of it, which joins the Wi-Fi
// that the door opens under its root id.

interface Visit {
  rootId: string;
  /** The phone is there; until then it is on its way. */
  isJoined: boolean;
}

let visit: Visit | undefined;
const listeners = new Set<() => void>();

function setVisit(next: Visit | undefined) {
  visit = next;
  for (const listener of listeners) listener();
}
const follow = (listener: () => void) => {
  listeners.add(listener);
  return () => void listeners.delete(listener);
};

export const useVisit = ({ root_id }: DeviceRecord): Visit | undefined =>
  useSyncExternalStore(follow, () => (visit?.rootId === root_id ? visit : undefined));

/** root id of the door in whose Wi-Fi the phone is */
export const joinedId = () => (visit?.isJoined ? visit.rootId : undefined);

/** Android often finds such a network only after some time; iOS asks the person each time. */
const ATTEMPTS = isAndroid ? 11 : 1;
// ms
const AGAIN = 1500;
/** in which a network that was just joined comes to rest */
const SETTLES = isAndroid ? 3000 : 6000;

let endWatch = () => {};

/** Notices when the phone has come into the Wi-Fi of the door, also by the person's own hand, and when it leaves. */
function watchNetwork(door: DeviceRecord) {
  let settling: ReturnType<typeof setTimeout> | undefined;
  const arrive = () => {
    setVisit({ rootId: door.root_id, isJoined: true });
    flashMessageShowSuccess(translate('door.wifiJoined'));
    const now = getDeviceById(door.id) ?? door;
    sendToDevice(now, DoorCmd.getHeight(now));
  };
  const end = network.onChange(({ details, isConnected }) => {
    clearTimeout(settling);
    const isThere = details?.ssid === door.root_id && (isAndroid || !!isConnected);
    if (!isThere && visit?.isJoined) leaveWifi();
    else if (isThere && !visit?.isJoined) settling = setTimeout(arrive, SETTLES);
  });
  endWatch = () => {
    clearTimeout(settling);
    end();
  };
}

/** Ends the visit, or the way there. */
export function leaveWifi() {
  if (!visit) return;
  const { rootId } = visit;
  endWatch();
  setVisit(undefined);
  // Who has left by himself is there no more.
  wifi.leave(rootId).catch(() => {});
}

export async function joinWifi(door: DeviceRecord) {
  const name = door.root_id;
  const password = wifiPasswordOf(door) ?? '';
  const own = { rootId: name, isJoined: false };
  setVisit(own);
  watchNetwork(door);
  if (wifi.canJoin) flashMessageShowWarning(translate('door.wifiJoining', { name: door.name }));
  for (let attempt = 0; wifi.canJoin && attempt < ATTEMPTS; attempt++) {
    try {
      return await wifi.join(name, password);
    } catch {
      await new Promise((later) => setTimeout(later, AGAIN));
      if (visit !== own) return;
    }
  }
  const isWilling = await confirm({
    title: translate('functionDemo'),
    message: translate('connectFailPleaseTryAgain', { name, password }),
    ok: translate('permission.openSetting'),
    cancel: translate('cancel'),
  });
  if (visit !== own) return;
  if (!isWilling) leaveWifi();
  else if (isAndroid) ownModules.openPanelWifi().catch(() => {});
  else openWifiSetting();
}
