import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { FunctionCustom } from '../device/FunctionCustom';
import { getRootType } from '../device/frameKey';
import { LanCmd } from '../device/frames/LanCmd';
import { SwitchCmdNew } from '../device/frames/SwitchCmdNew';
import { controlDeviceLan } from '../device/lan/connection';
import { getMetaDataGatewayTypeDevice } from '../device/lan/gateway';
import { deleteDeviceLinkWithPv41 } from '../device/manage';
import { MqttControlNew } from '../device/mqtt/send';
import { getListDeviceLinkedZelCombined, hasGateway } from './sceneButtons/links';

const ALL_BUTTONS = 0;

/** Lets the switches of a scene button forget it. */
function unlinkSceneButton(button: DeviceRecord) {
  const channels = getListDeviceLinkedZelCombined(appStore.getState().room.room, button);
  if (channels.length === 0) return;
  if (hasGateway(button)) {
    const address = getMetaDataGatewayTypeDevice(button)?.device_addr ?? 0;
    for (const channel of channels)
      controlDeviceLan(button, LanCmd.getCmdDeleteLinkZelR6(channel, address));
    return;
  }
  const mac = FunctionCustom.getMacAddressByRootID(button.root_id);
  for (const [rootId, first] of new Map(channels.map((one) => [one.root_id, one]))) {
    const numbers = channels
      .filter(({ root_id }) => root_id === rootId)
      .map(({ index_in_root }) => Number(index_in_root));
    MqttControlNew.sendCmd(
      first,
      SwitchCmdNew.delLinkDeviceZelR6Offline(getRootType(first), mac, ALL_BUTTONS, numbers),
    );
  }
}

/** A device is gone: whatever it has switched no longer listens to it. */
export function unlinkRemoved(device: DeviceRecord) {
  if (FunctionCustom.isTypeZel(device.root_type)) unlinkSceneButton(device);
  if (FunctionCustom.isTypeStairSensor(device.root_type)) deleteDeviceLinkWithPv41(device);
}
