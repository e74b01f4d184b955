import { appStore } from '../../app/store';
import { extraOf } from '../../device/extraOf';
import { getAllDeviceByRoom } from '../../device/lookup';
import { forgetSensorDevices } from '../slices';
import { askForSensors } from './commands';

/** Stair sensors speak to their switches alone: these tell anew what they know of them. */
export function askForStairSensors() {
  appStore.dispatch(forgetSensorDevices());
  const channels = getAllDeviceByRoom(appStore.getState().room.room).filter(
    (device) => extraOf(device).listPv41Linked?.length,
  );
  for (const channel of new Map(channels.map((one) => [one.root_id, one])).values())
    askForSensors(channel);
}
