import { FlagGlobalSlock } from '../app/flags';
import { flashMessageShowError, flashMessageShowWarning } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { setShowModalViewSlockConnecting } from '../app/slices/setting';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { DeviceCmd } from '../device/frames/DeviceCmd';
import { getDeviceById } from '../device/lookup';
import { sendCommand } from '../device/mqtt/send';
import { updateDevice } from '../device/slices/room';
import type { Peripheral } from '../platform/bluetooth/types';

/** What the links of locks have of their own. The lock screens keep the lock that is worked with in a flag. */

const isInUse = ({ id }: DeviceRecord) => equalVal(FlagGlobalSlock.device?.id, id);

/** A lock that was linked once is connected without a search. An empty peripheral forgets it. */
export const rememberLock = (data: Partial<Peripheral> & { deviceId?: string }) =>
  appStore.dispatch({ type: 'SET_PERIPHERAL_ID_SMART_LOCK', data });

export function showLockSearch(isSearching: boolean) {
  if (appStore.getState().hubLock.loadingStateSvxLock !== isSearching)
    appStore.dispatch({ type: 'SET_LOADING_STATE_SVX_LOCK', data: isSearching });
}

const GET_INFO = 200;

/** The lock takes commands: it is asked how it is. Whoever wanted something of it says it again. */
export function lockOpened(lock: DeviceRecord, peripheral: Peripheral) {
  FlagGlobalSlock.slockDevicePeripheral = peripheral;
  // Whoever may open it is asked anew in each session.
  const lists = { listPSwOnlyOne: [], listPsw: [], listNFC: [], listFingerPrint: [] };
  appStore.dispatch(
    updateDevice(Object.assign(lock, lists, { timeConnect: Date.now(), lostConnect: false })),
  );
  if (isInUse(lock)) rememberLock({ ...peripheral, deviceId: lock.id });
  appStore.dispatch(setShowModalViewSlockConnecting(false));
  sendCommand(lock, DeviceCmd.getCmdWithUser(lock.root_type, GET_INFO));
  FlagGlobalSlock.cmdLatest = '';
}

/** Somebody has wanted something of the lock. */
export function lockNotFound() {
  if (!FlagGlobalSlock.cmdLatest) return;
  FlagGlobalSlock.cmdLatest = '';
  flashMessageShowError(translate('switchEnableBleFail'));
}

export function lockLeft(peripheralId: string) {
  if (FlagGlobalSlock.slockDevicePeripheral?.id === peripheralId)
    FlagGlobalSlock.slockDevicePeripheral = null;
}

/** ms after a lost command at which a lock that is still away is looked for again */
const LOOK_AGAIN = [3000, 6000];

/** The lock screens know how to find their lock. */
export function reconnectLock({ id }: DeviceRecord, noReconnect: boolean) {
  flashMessageShowWarning(translate('bluetooth.lockLost'));
  const look = () => void FlagGlobalSlock.slockTryDeviceFunction();
  look();
  if (noReconnect) return;
  appStore.dispatch(setShowModalViewSlockConnecting(true));
  for (const time of LOOK_AGAIN) setTimeout(() => getDeviceById(id)?.devicesBle || look(), time);
}
