import { vibrateOnCommand } from '../app/touchFeedback';
import { sendToDevice } from '../device/ask';
import { macOfRemote } from '../device/bleRemotes';
import type { DeviceRemotes } from '../device/family';
import { getDeviceById } from '../device/lookup';
import { AddDoorRemote } from './AddDoorRemote';
import { DoorCmd } from './commands';
import { takesRadio } from './control';

/** ms after which a door is asked what is left */
const REMOVED = 300;

export const doorRemotes: DeviceRemotes = {
  ask: (door) => {
    if (takesRadio(door)) sendToDevice(door, DoorCmd.getRemotes(door));
    sendToDevice(door, DoorCmd.getBleRemotes(door));
  },
  removeRadio: (door, serial) => {
    vibrateOnCommand();
    sendToDevice(door, DoorCmd.removeRemote(door, serial));
  },
  removeBluetooth: (door, remote) => {
    sendToDevice(door, DoorCmd.removeBleRemote(door, macOfRemote(remote)));
    setTimeout(() => {
      const now = getDeviceById(door.id);
      if (now) sendToDevice(now, DoorCmd.getBleRemotes(now));
    }, REMOVED);
  },
  add: () => AddDoorRemote,
};
