import { LED_CHILD, LED_ROOT } from '../../app/constants/kinds';
import { FlagGlobalDriverLed } from '../../app/flags';
import { flashMessageShowError } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { pause } from '../../app/waiting';
import { BluetoothConfigCmd } from '../../bluetooth/configuration';
import { BluetoothControlNew, BluetoothControlNewClass } from '../../bluetooth/manager';
import type { ScannedDevice } from '../../bluetooth/newDevices';
import { FunctionCustom } from '../../device/FunctionCustom';
import { userNumber } from '../../device/frames/DeviceCmd';
import { frameText, whole } from '../../device/frames/frame';
import { getRootIdByPeripheral } from '../../device/helpers/bluetoothNames';
import { fetchListRoom } from '../../device/loading';
import { sendCommand } from '../../device/mqtt/send';
import { DLedCmd } from '../DLedCmd';
import type { LampPlace } from '../lampRecords';
import {
  countsFromZero,
  findMissingIndex,
  indexesOf,
  type LedNetwork,
  type Wifi,
} from './networks';
import { formerNetwork, knownSwitch, saveLamp } from './saveLamp';

/** ms that a lamp has from the first attempt to connect until it has joined */
const PATIENCE = 20_000;
/** ms before the server is told once more of one that has joined */
const AGAIN = 2000;

/** The person in whose topic a switch is heard, which it builds anew of what it is told. */
const personOf = ([known]: DeviceRecord[]) => whole(known?.topicsub.split('/')[1] ?? userNumber());

/** Connects a new lamp and tells it its place. Fails when it does not join in time. */
function join(lamp: ScannedDevice, { netkey, index, uuid }: LampPlace, { ssid, pass }: Wifi) {
  const rootId = getRootIdByPeripheral(lamp);
  const u = personOf(knownSwitch(rootId));
  const place = frameText({
    ...{ cmd: BluetoothConfigCmd.KEY_SET_INFO, netkey, index, u },
    ...{ uuid: Number(uuid), ssid, pass },
  });
  return new Promise<void>((resolve, reject) => {
    const end = () => {
      clearTimeout(timer);
      BluetoothControlNew.onEventListener(null);
      BluetoothControlNew.onMgsListener(null);
      BluetoothControlNew.disconnectByRootId(rootId);
    };
    const timer = setTimeout(() => {
      end();
      reject(translate('DriverLed.lampSilent'));
    }, PATIENCE);
    let isTold = false;
    BluetoothControlNew.onEventListener((state) => {
      if (isTold || state !== BluetoothControlNewClass.STATE_CONNECTED) return;
      isTold = true;
      BluetoothControlNew.sendCmdByRootId(place, rootId);
    });
    BluetoothControlNew.onMgsListener(({ cmd }) => {
      const { KEY_CONFIG_DONE, KEY_CONFIG_CHILD_LED } = BluetoothConfigCmd;
      if (cmd !== KEY_CONFIG_DONE && cmd !== KEY_CONFIG_CHILD_LED) return;
      end();
      resolve();
    });
    BluetoothControlNew.connectDeviceDriverLed(lamp, true, true, true);
  });
}

interface Run {
  lamps: readonly ScannedDevice[];
  network: LedNetwork;
  wifi: Wifi;
  /** told of each lamp, once it has joined or failed */
  onResult: (lamp: ScannedDevice, isDone: boolean) => void;
  /** the person has left: no further lamp is begun */
  signal: AbortSignal;
}

/**
 * Brings new lamps into a network, one after the other. The first one leads it when nobody does yet; gives
 * its records then, for the person to name.
 */
export async function setUpLamps({ lamps, network: chosen, wifi, onResult, signal }: Run) {
  const user = currentUser();
  if (!user) return [];
  const network = lamps.map(formerNetwork).find((former) => former !== undefined) ?? chosen;
  const { netkey, uuid } = network;
  let { root } = network;
  let newRoot: DeviceRecord[] = [];
  const isFromZero = countsFromZero(root, ...lamps);
  const taken = indexesOf(network, isFromZero);

  const add = async (lamp: ScannedDevice) => {
    const leads = !root || FunctionCustom.isTypeSwitchDled(lamp.root_type);
    const index = leads ? 0 : findMissingIndex(taken, isFromZero);
    // Taken even when its answer is lost: two lamps with one index would obey each other's commands.
    if (!leads) taken.push(index);
    const ledRole = leads ? LED_ROOT : LED_CHILD;
    const place: LampPlace = { netkey, index, ledRole, uuid, ssid: wifi.ssid };
    await join(lamp, place, wifi);
    const save = () => saveLamp(user, getRootIdByPeripheral(lamp), place, root?.room_id);
    // It has its place, and would not wait for another set-up.
    const { records, isNamed } = await save().catch(() => pause(AGAIN).then(save));
    if (leads) root = records[0] ?? root;
    if (!isNamed) newRoot = records;
  };

  FlagGlobalDriverLed.isRunningConfig = true;
  for (const lamp of lamps) {
    if (signal.aborted) break;
    const isDone = await add(lamp).then(
      () => true,
      (error) => {
        flashMessageShowError(error);
        return false;
      },
    );
    onResult(lamp, isDone);
    // Nobody would reach the others.
    if (!root) break;
  }
  FlagGlobalDriverLed.isRunningConfig = false;
  BluetoothControlNew.setIsConfig(false);
  if (root && taken.length > 0)
    sendCommand(root, DLedCmd.getCmdSendListIndexToLedRoot(taken, root));
  appStore.dispatch(fetchListRoom('new lamps'));
  return newRoot;
}
