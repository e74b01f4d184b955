import { appStore } from '../app/store';
import type { Frame } from '../device/family';
import { frameText } from '../device/frames/frame';
import { isOf } from '../device/kinds';

/** Codes of the frames with which a new device is set up over Bluetooth, under "cmd". */
export class BluetoothConfigCmd {
  static readonly KEY_GET_INFO = 1;
  static readonly KEY_GET_INFO_WF = 2;
  static readonly KEY_SET_INFO = 3;
  static readonly KEY_CONFIG_DONE = 4;
  static readonly KEY_CONFIG_CHILD_LED = 5;
  static readonly KEY_CONFIG_SET_INDEX_CHILD = 6;
  static readonly KEY_CONFIG_SENSOR_WITHOUT_HS = 31;
  /** never sent: tells the app's own listeners that something has changed */
  static readonly KEY_RES_STATE_CONNECT = -1;

  static getCmdSlockConfigSuccess = () => frameText({ cmd: BluetoothConfigCmd.KEY_CONFIG_DONE });
}

const isLock = isOf('lock');

export type ConfigListener = (frame: Frame) => void;

/**
 * Reads what a device says while it is set up; `answer` speaks to it. Of the information that each device
 * begins with only locks' is told: they need no network.
 */
export function BluetoothConfigHandler(
  onMessage: ConfigListener,
  answer: (text: string) => void,
): ConfigListener {
  let information: Frame | undefined;
  return (frame) => {
    if (frame.cmd === BluetoothConfigCmd.KEY_GET_INFO) {
      information = frame;
      if (!isLock(String(frame.type))) return;
      onMessage(frame);
      answer(BluetoothConfigCmd.getCmdSlockConfigSuccess());
    } else if (frame.cmd === BluetoothConfigCmd.KEY_GET_INFO_WF) {
      if (!information || !Array.isArray(frame.wfs)) return;
      const { device_id: root_id, type: root_type } = information;
      const listWifi = frame.wfs.map((network) => ({ ...network, root_id, root_type }));
      appStore.dispatch({ type: 'KEY_ADD_WIFI_OF_DEVICE', listWifi });
      onMessage({ cmd: BluetoothConfigCmd.KEY_RES_STATE_CONNECT });
    } else if (frame.cmd !== undefined) onMessage(frame);
  };
}
