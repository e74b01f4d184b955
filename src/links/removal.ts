import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { FunctionCustom } from '../device/FunctionCustom';
import { getRootType } from '../device/frameKey';
import { LanCmd } from '../device/frames/LanCmd';
import { SwitchCmdNew } from '../device/frames/SwitchCmdNew';
import { getListDeviceLinkedWithPv41 } from '../device/helpers/lookups';
import { addressOf } from '../device/lan/gateway';
import { tellLink } from './ask';
import { getListDeviceLinkedZelCombined, hasGateway } from './sceneButtons/links';
import { roadTo } from './sensors/commands';

const ALL_BUTTONS = 0;

/** Who does not hear it goes on listening: the person learns which. */
const tell = (device: DeviceRecord, command: string) => void tellLink({ device, command });

/** Lets the switches of a scene button forget it. */
function unlinkSceneButton(button: DeviceRecord) {
  const channels = getListDeviceLinkedZelCombined(appStore.getState().room.room, button);
  if (channels.length === 0) return;
  if (hasGateway(button)) {
    const address = addressOf(button) ?? 0;
    for (const channel of channels) tell(channel, LanCmd.getCmdDeleteLinkZelR6(channel, address));
    return;
  }
  const mac = FunctionCustom.getMacAddressByRootID(button.root_id);
  for (const [rootId, first] of new Map(channels.map((one) => [one.root_id, one]))) {
    const numbers = channels
      .filter(({ root_id }) => root_id === rootId)
      .map(({ index_in_root }) => Number(index_in_root));
    tell(
      first,
      SwitchCmdNew.delLinkDeviceZelR6Offline(getRootType(first), mac, ALL_BUTTONS, numbers),
    );
  }
}

/** Takes a stair sensor out of all switches that listen to it. Gateways do that for theirs. */
function unlinkStairSensor(sensor: DeviceRecord) {
  const id_mac = FunctionCustom.getMacAddressByRootID(sensor.root_id);
  const switches = getListDeviceLinkedWithPv41(sensor.root_id).filter(
    ({ root_type }) => !FunctionCustom.isSupportLinkPV41MeshSwitch(root_type),
  );
  // A switch forgets it for all of its channels.
  for (const device of new Map(switches.map((one) => [one.root_id, one])).values())
    tell(device, roadTo(device).unlink({ id_mac }));
}

/** A device is gone: whatever it has switched no longer listens to it. */
export function unlinkRemoved(device: DeviceRecord) {
  if (FunctionCustom.isTypeZel(device.root_type)) unlinkSceneButton(device);
  if (FunctionCustom.isTypeStairSensor(device.root_type)) unlinkStairSensor(device);
}
