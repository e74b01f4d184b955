import { useIsFocused } from '@react-navigation/native';
import { useEffect } from 'react';
import { flashMessageShowError } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { appStore, useAppSelector } from '../app/store';
import { translate } from '../app/texts/translate';
import { FunctionCustom } from '../device/FunctionCustom';
import { getAllDeviceByRoom, getDeviceById } from '../device/lookup';
import { sendCommand } from '../device/mqtt/send';
import type { Peripheral } from '../platform/bluetooth/types';
import { isAdvertOf } from './adverts';
import { mayLookAround } from './grants';
import { BluetoothControlNew } from './manager';
import { Search } from './search';
import { setDevicesNear } from './slice';

// Without a broker the phone itself can tell doors, gates and LED drivers what to do. It only listens who is near,
// and links a device with the first command for it: one that is linked is lost to the other phones of the house.

/** seconds of a look around */
const LOOK = 12;
/** ms between two */
const PAUSE = 20_000;
/** ms within which a command must have reached its device: later nobody may stand there any more */
const PATIENCE = 8000;
/** ms after the last command at which the device is free for others again */
const IDLE = 30_000;

const { isTypeDoor, isTypeDoorOnlyWifi, isTypeGate, isTypeDriverLed } = FunctionCustom;
const isToldNear = ({ root_type: kind }: DeviceRecord) =>
  (isTypeDoor(kind) && !isTypeDoorOnlyWifi(kind)) || isTypeGate(kind) || isTypeDriverLed(kind);

/** by root id, who has been heard since the broker was lost */
const heard = new Map<string, Peripheral>();
const tell = () => void appStore.dispatch(setDevicesNear([...heard.keys()]));

function hear(peripheral: Peripheral) {
  const device = getAllDeviceByRoom(appStore.getState().room.room).find(
    (one) => isToldNear(one) && isAdvertOf(peripheral, one),
  );
  if (!device || heard.has(device.root_id)) return;
  heard.set(device.root_id, peripheral);
  tell();
}

/** While it is needed and the screen is in front, listens which devices are near. */
export function useDevicesNear(isNeeded: boolean) {
  const isFocused = useIsFocused();
  const isBluetoothOn = useAppSelector(
    ({ bluetoothControlReducer }) => bluetoothControlReducer.stateBluetoothOfDevice,
  );
  const isListening = isNeeded && isFocused && isBluetoothOn;
  useEffect(() => {
    if (!isListening) return;
    let isOver = false;
    let timer: ReturnType<typeof setTimeout>;
    const search = new Search(hear, () => {
      timer = setTimeout(look, PAUSE);
    });
    const look = async () => {
      if ((await mayLookAround()) && !isOver) await search.start(LOOK).catch(() => {});
    };
    look();
    return () => {
      isOver = true;
      clearTimeout(timer);
      search.stop();
    };
  }, [isListening]);
  useEffect(() => {
    if (isNeeded && isBluetoothOn) return;
    heard.clear();
    tell();
  }, [isNeeded, isBluetoothOn]);
}

/** Whether a device that nothing else reaches can be told something over Bluetooth. */
export const useIsNear = ({ root_id }: DeviceRecord) =>
  useAppSelector(({ bluetoothControlReducer }) =>
    bluetoothControlReducer?.devicesNear.includes(root_id),
  );

/** by root id, the commands that wait for the link of their device */
const waiting = new Map<string, string[]>();
export const idsBeingLinked = () => [...waiting.keys()];

const idle = new Map<string, ReturnType<typeof setTimeout>>();
function letGoLater(rootId: string) {
  clearTimeout(idle.get(rootId));
  const letGo = () => {
    idle.delete(rootId);
    BluetoothControlNew.disconnectByRootId(rootId);
  };
  idle.set(rootId, setTimeout(letGo, IDLE));
}
/** A device that was linked for a command stays linked while others follow. */
export function commandFollows({ root_id }: DeviceRecord) {
  if (idle.has(root_id)) letGoLater(root_id);
}

/** Links a device that is near, and gives it the command then. False when it is not near. */
export function sendWhenLinked(device: DeviceRecord, command: string): boolean {
  const { id, root_id: rootId } = device;
  const peripheral = heard.get(rootId);
  // The broker may just be back, and all devices are asked over it.
  if (!peripheral || appStore.getState().socket.socket?.isConnected()) return false;
  const commands = waiting.get(rootId);
  if (commands) return commands.push(command) > 0;
  waiting.set(rootId, [command]);

  const end = (isLinked: boolean) => {
    clearTimeout(patience);
    unfollow();
    const texts = waiting.get(rootId) ?? [];
    waiting.delete(rootId);
    if (isLinked) {
      letGoLater(rootId);
      for (const text of texts) sendCommand(getDeviceById(id), text);
      return;
    }
    heard.delete(rootId);
    tell();
    BluetoothControlNew.disconnectByRootId(rootId);
    flashMessageShowError(translate('bluetooth.connectFailed', { deviceName: device.name }));
  };
  const patience = setTimeout(() => end(false), PATIENCE);
  const unfollow = appStore.subscribe(() => {
    // Not within the change that tells of the link: others still hear of it.
    if (getDeviceById(id)?.devicesBle) {
      unfollow();
      setTimeout(() => end(true));
    }
  });
  BluetoothControlNew.linkDevice(peripheral, device);
  return true;
}
