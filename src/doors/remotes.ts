import { vibrateOnCommand } from '../app/touchFeedback';
import { macOfRemote } from '../device/bleRemotes';
import type { DeviceRemotes } from '../device/family';
import { getDeviceById } from '../device/lookup';
import { AddDoorRemote } from './AddDoorRemote';
import { DoorCmd } from './commands';
import { sendToDoor, takesRadio } from './control';

/** ms after which a door is asked what is left */
const REMOVED = 300;

export const doorRemotes: DeviceRemotes = {
  ask: (door) => {
    if (takesRadio(door)) sendToDoor(door, DoorCmd.getRemotes(door));
    sendToDoor(door, DoorCmd.getBleRemotes(door));
  },
  removeRadio: (door, serial) => {
    vibrateOnCommand();
    sendToDoor(door, DoorCmd.removeRemote(door, serial));
  },
  removeBluetooth: (door, remote) => {
    sendToDoor(door, DoorCmd.removeBleRemote(door, macOfRemote(remote)));
    setTimeout(() => {
      const now = getDeviceById(door.id);
      if (now) sendToDoor(now, DoorCmd.getBleRemotes(now));
    }, REMOVED);
  },
  add: () => AddDoorRemote,
};
