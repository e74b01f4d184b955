import { useCallback, useEffect, useState } from 'react';
import { askForBluetooth, tellWhatIsMissing } from '../../bluetooth/grants';
import { linkTo } from '../../bluetooth/links';
import { BluetoothControlNew } from '../../bluetooth/manager';
import type { ScannedDevice } from '../../bluetooth/newDevices';
import { FunctionCustom } from '../../device/FunctionCustom';
import { userNumber } from '../../device/frames/DeviceCmd';
import { frameText } from '../../device/frames/frame';
import { getRootIdByPeripheral } from '../../device/helpers/bluetoothNames';
import { isOf } from '../../device/kinds';
import { getDeviceListByRootID } from '../../device/lookup';
import { inOrder } from './networks';

const joinsNetwork = isOf('lamp', 'lampSwitch', 'knob');
/** The lamps of the house are nearby too. */
const isNewLamp = (found: ScannedDevice) =>
  joinsNetwork(found.root_type) && getDeviceListByRootID(getRootIdByPeripheral(found)).length === 0;

/** Looks for lamps nearby that wait to be set up. One may be known already: the person has tapped it. */
export function useNewLamps(tapped?: ScannedDevice) {
  const [lamps, setLamps] = useState(tapped ? [tapped] : []);
  // A switch that was tapped begins a network of its own.
  const isAlone = FunctionCustom.isTypeSwitchDled(tapped?.root_type);
  const [isSearching, setSearching] = useState(true);
  const search = useCallback(async () => {
    if (!(await askForBluetooth())) {
      setSearching(false);
      return tellWhatIsMissing();
    }
    BluetoothControlNew.startFindAndConnect(null, true);
  }, []);
  useEffect(() => {
    BluetoothControlNew.onHandleDiscoverPeripheral((found) => {
      if (!isAlone && isNewLamp(found))
        setLamps((list) =>
          list.some(({ id }) => id === found.id) ? list : inOrder([...list, found]),
        );
    });
    BluetoothControlNew.onProcessingConnectListener(setSearching);
    search();
    return () => {
      BluetoothControlNew.onHandleDiscoverPeripheral(null);
      BluetoothControlNew.onProcessingConnectListener(null);
      BluetoothControlNew.stopFindDevice();
      BluetoothControlNew.setIsConfig(false);
    };
  }, [search, isAlone]);
  return { lamps, isSearching, search };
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
}
