import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { FunctionCustom } from '../device/FunctionCustom';
import { type Frame, familyOf } from '../device/family';
import { DeviceCmd } from '../device/frames/DeviceCmd';
import { getChannels } from '../device/lookup';
import { MqttControlNew } from '../device/mqtt/send';
import { deviceReplied } from '../device/replies';
import type { Peripheral } from '../platform/bluetooth/types';
import { AuthenticationBluetooth } from './authentication';
import { author_Connection, bleKeyOf, discover_Complete } from './protocol';

/**
 * Some devices tell their information report in parts, which `report` collects: it is whole once it has
 * versions and channels, and each later part renews it. Other frames stay as they are.
 */
function whole(
  { root_type }: DeviceRecord,
  key: string,
  frame: Frame,
  report: Frame,
): Frame | undefined {
  const parts = familyOf(root_type)?.bluetooth?.reportParts;
  if (!parts?.includes(frame[key] as number)) return frame;
  Object.assign(report, frame);
  if (report.ver && report.po) return { ...report, [key]: DeviceCmd.CODE_GET_ESP_INFO };
}

/** A door marks so what the other phones of the house are to hear too. */
const KEY_DOOR_OFFLINE_FORWARD = 'forward';
const KEY_DOOR_IS_OFFLINE_FORWARD = 1;

function forward(device: DeviceRecord, frame: Frame) {
  if (
    frame[KEY_DOOR_OFFLINE_FORWARD] === KEY_DOOR_IS_OFFLINE_FORWARD &&
    FunctionCustom.isSupportForwardContentToTopicPub(device) &&
    appStore.getState().socket.socket?.isConnected()
  )
    MqttControlNew.sendCmdWithTopicPub(device, JSON.stringify(frame));
}

/**
 * Takes a frame that a device has sent over its link. Gives the code when it belongs to the opening of the
 * session: 35 was answered, with 36 the session is open and `linkOpened` (linkState.ts) is due. `report` is
 * what the link keeps of a report that comes in parts.
 */
export function bleReplied(
  device: DeviceRecord,
  peripheral: Peripheral,
  frame: Frame,
  report: Frame = {},
): typeof discover_Complete | typeof author_Connection | undefined {
  const key = bleKeyOf(device);
  const code = frame[key];
  if (code === discover_Complete) {
    appStore.dispatch(AuthenticationBluetooth(frame, { ...device, devicesBle: peripheral }));
    return discover_Complete;
  }
  if (code === author_Connection) return author_Connection;
  const reply = whole(device, key, frame, report);
  if (!reply) return;
  forward(device, reply);
  const channels = getChannels(device);
  deviceReplied({
    device,
    devices: channels.length > 0 ? channels : [device],
    frame: reply,
    road: 'ble',
    topic: device.topicpub,
  });
}
