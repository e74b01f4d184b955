import { LED_CHILD, LED_ROOT } from '../app/constants/kinds';
import { flashMessageShowError, flashMessageShowSuccess } from '../app/flash';
import { RootNavigator } from '../app/navigation/RootNavigator';
import type { DeviceRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { changeDataExtra } from '../device/dataExtra';
import { getListDeviceDriverLedByRoot } from '../device/helpers/ledGroups';
import { fetchListRoom } from '../device/loading';
import { sendCommand } from '../device/mqtt/send';
import { DLedCmd } from './DLedCmd';
import { indexOfLamp } from './ledNetwork';
import { setWaitChangeLedRoot } from './slices';

const { dispatch, getState } = appStore;

/** ms that a network may take to change its root */
const PATIENCE = 10_000;
/** ms before the screen of the old root is left */
const SOON = 300;
/** ms after which another phone has told the server of the change that it asked for */
const SERVER_KNOWS = 3000;

/** the change that this phone has asked for */
let asked: { rootId: string; index: number } | undefined;
let patience: ReturnType<typeof setTimeout> | undefined;

const endWait = () => {
  clearTimeout(patience);
  dispatch(setWaitChangeLedRoot(false));
};

/** Asks a network to be led by another of its lamps. */
export function changeRoot(root: DeviceRecord, newRoot: DeviceRecord) {
  asked = { rootId: root.root_id, index: indexOfLamp(newRoot) };
  sendCommand(root, DLedCmd.getCmdToChangeLedRoot(asked.index, root));
  dispatch(setWaitChangeLedRoot(true));
  clearTimeout(patience);
  patience = setTimeout(() => {
    endWait();
    flashMessageShowError(translate('DriverLed.changeRootTimeout'));
  }, PATIENCE);
}

const reload = () => dispatch(fetchListRoom('LED root changed'));

async function tellServer(oldRoot: DeviceRecord, newRoot: DeviceRecord, index: number) {
  try {
    await RequestClient.asUser(ApiUrlTable.urlChangeDeviceOfTheme(), {
      old_device_id: oldRoot.id,
      new_device_id: newRoot.id,
    });
    flashMessageShowSuccess(translate('updateSuccessText'));
  } catch (error) {
    flashMessageShowError(error);
    // The lamps have changed their roles all the same.
    await Promise.allSettled([
      changeDataExtra(newRoot, (extra) => {
        Object.assign(extra, { index: 0, ledRole: LED_ROOT });
      }),
      changeDataExtra(oldRoot, (extra) => {
        Object.assign(extra, { index, ledRole: LED_CHILD });
      }),
    ]);
  }
}

/**
 * The lamp with this index leads the network from now on. All phones of the house hear it; the one that has
 * asked for it tells the server, and leaves the screen of the old root.
 */
export async function rootChanged(oldRoot: DeviceRecord, index: number | undefined) {
  const newRoot = getListDeviceDriverLedByRoot(oldRoot).find(
    (lamp) => lamp.id !== oldRoot.id && indexOfLamp(lamp) === index,
  );
  if (!newRoot || index === undefined) return;
  if (asked?.rootId !== oldRoot.root_id || asked.index !== index) {
    setTimeout(reload, SERVER_KNOWS);
    return;
  }
  asked = undefined;
  clearTimeout(patience);
  await tellServer(oldRoot, newRoot, index);
  reload();
  const isWaiting = getState().dLed.isWaitChangeRoot;
  endWait();
  if (isWaiting) setTimeout(RootNavigator.popToHome, SOON);
}
