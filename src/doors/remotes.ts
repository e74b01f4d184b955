import type { DeviceRecord } from '../app/records';
import { vibrateOnCommand } from '../app/touchFeedback';
import { sendToDevice } from '../device/ask';
import { macOfRemote } from '../device/bleRemotes';
import type { DeviceRemotes } from '../device/family';
import { getDeviceById } from '../device/lookup';
import { isThere } from '../device/maySet';
import { orderDevice, tellSetting } from '../device/settings';
import { AddDoorRemote } from './AddDoorRemote';
import { DoorCmd } from './commands';
import { takesRadio } from './control';
import { doorAnswer } from './settings/answer';

/** A lost remote opens the door until the door has forgotten it: the person hears when it has not. */
const remove = (door: DeviceRecord, command: string) =>
  tellSetting(door, command, { ...doorAnswer, right: isThere });

export const doorRemotes: DeviceRemotes = {
  ask: (door) => {
    if (!takesRadio(door))
      return orderDevice({ device: door, command: DoorCmd.getBleRemotes(door) });
    // Not all of these know remotes over Bluetooth.
    sendToDevice(door, DoorCmd.getBleRemotes(door));
    return orderDevice({ device: door, command: DoorCmd.getRemotes(door) });
  },
  removeRadio: (door, serial) => {
    vibrateOnCommand();
    void remove(door, DoorCmd.removeRemote(door, serial));
  },
  removeBluetooth: async (door, remote) => {
    await remove(door, DoorCmd.removeBleRemote(door, macOfRemote(remote)));
    const now = getDeviceById(door.id);
    if (now) sendToDevice(now, DoorCmd.getBleRemotes(now));
  },
  add: () => AddDoorRemote,
};
