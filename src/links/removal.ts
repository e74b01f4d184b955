import { FlagGlobal } from '../app/flags';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { extraOf } from '../device/extraOf';
import { FunctionCustom } from '../device/FunctionCustom';
import { getRootType } from '../device/frameKey';
import { LanCmd } from '../device/frames/LanCmd';
import { SwitchCmdNew } from '../device/frames/SwitchCmdNew';
import { controlDeviceLan } from '../device/lan/connection';
import { getMetaDataGatewayTypeDevice } from '../device/lan/gateway';
import { getAllDeviceByRoom } from '../device/lookup';
import { deleteDeviceLinkWithPv41 } from '../device/manage';
import { MqttControlNew } from '../device/mqtt/send';

const ALL_BUTTONS = 0;

/**
 * The channels that a scene button drives. They note its links in their own settings: under its address when it is
 * behind a gateway, which then is theirs too, else under its id.
 */
function drivenBy(button: DeviceRecord): DeviceRecord[] {
  const isMesh = !FunctionCustom.isTypeZelWithoutHs(button);
  const key = isMesh ? getMetaDataGatewayTypeDevice(button)?.device_addr : button.root_id;
  return getAllDeviceByRoom(appStore.getState().room.room).filter((channel) => {
    if (FunctionCustom.isDeviceMeshSupportLinkZel(channel.root_type) !== isMesh) return false;
    if (isMesh && channel.topicsub !== button.topicsub) return false;
    const { zelLinks = {}, zelLinksOnline = [] } = extraOf(channel) as {
      zelLinks?: Record<string, object>;
      zelLinksOnline?: string | string[];
    };
    const isLinked = Object.keys(zelLinks[key ?? ''] ?? {}).length > 0;
    return isLinked || [zelLinksOnline].flat().includes(button.root_id);
  });
}

/** Lets the switches of a scene button forget it. */
function unlinkSceneButton(button: DeviceRecord) {
  const channels = drivenBy(button);
  if (channels.length === 0) return;
  // Their answers need not be told one by one.
  FlagGlobal.isDeleteZelR6InInfoDeviceScreen = true;
  if (!FunctionCustom.isTypeZelWithoutHs(button)) {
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
