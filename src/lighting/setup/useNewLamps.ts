import { useState } from 'react';
import { linkTo } from '../../bluetooth/links';
import { BluetoothControlNew } from '../../bluetooth/manager';
import type { ScannedDevice } from '../../bluetooth/newDevices';
import { FunctionCustom } from '../../device/FunctionCustom';
import { userNumber } from '../../device/frames/DeviceCmd';
import { frameText } from '../../device/frames/frame';
import { getRootIdByPeripheral } from '../../device/helpers/bluetoothNames';
import { isOf } from '../../device/kinds';
import { getDeviceListByRootID } from '../../device/lookup';
import { useNearbyDevices } from '../../onboarding/nearby/useNearbyDevices';
import { inOrder } from './networks';

const joinsNetwork = isOf('lamp', 'lampSwitch', 'knob');
/** The lamps of the house are nearby too. */
const isNewLamp = (found: ScannedDevice) =>
  joinsNetwork(found.root_type) && getDeviceListByRootID(getRootIdByPeripheral(found)).length === 0;

/** The lamps nearby that wait to be set up. One may be known already: the person has tapped it. */
export function useNewLamps(tapped?: ScannedDevice) {
  // A switch that was tapped begins a network of its own.
  const isAlone = FunctionCustom.isTypeSwitchDled(tapped?.root_type);
  const { devices, ...search } = useNearbyDevices({ isNeeded: !isAlone });
  const [lamps, setLamps] = useState(tapped ? [tapped] : []);
  const isListed = (found: ScannedDevice) => lamps.some(({ id }) => id === found.id);
  const added = devices.filter((found) => isNewLamp(found) && !isListed(found));
  // They stay when the search begins anew: one that is tried out cannot be heard.
  if (added.length > 0) setLamps(inOrder([...lamps, ...added]));
  return { lamps, isAlone, ...search };
}

/** by lamp: its link, while it is being opened */
const opening = new Map<string, Promise<void>>();

/** Switches a new lamp, to see which one it is. Further taps wait with the first until it can hear them. */
export async function testLamp(lamp: ScannedDevice, isOn: boolean) {
  let link = opening.get(lamp.id);
  if (!link) {
    link = BluetoothControlNew.connectDeviceDriverLed(lamp, true);
    opening.set(lamp.id, link);
    link.finally(() => opening.delete(lamp.id)).catch(() => {});
  }
  await link;
  // It has failed, of which the person knows, or was let go meanwhile.
  if (!linkTo(lamp.id)) return;
  const action = isOn ? 1 : 2;
  const command = frameText({ u: userNumber(), [lamp.root_type]: 0, action });
  BluetoothControlNew.sendCmdByRootId(command, getRootIdByPeripheral(lamp));
}

/** Lets go of lamps that were switched to see which ones they are: nobody finds them while they are connected. */
export function releaseLamps(lamps: readonly ScannedDevice[]) {
  for (const lamp of lamps) BluetoothControlNew.disconnectByRootId(getRootIdByPeripheral(lamp));
  BluetoothControlNew.setIsConfig(false);
}
