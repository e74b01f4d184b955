import { ROOT_TYPE_SMART_LOOK } from '../app/constants/kinds';
import { equalVal } from '../app/helpers/values';
import { appStore } from '../app/store';
import type { Frame } from '../device/family';
import { frameText } from '../device/frames/frame';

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

export type ConfigListener = (frame: Frame) => void;

/** Notes the networks that a new device sees, with the device they were seen by. */
export const addNetworks = (networks: unknown, information: Frame) =>
  appStore.dispatch({
    type: 'KEY_ADD_WIFI_OF_DEVICE',
    listWifi: (Array.isArray(networks) ? networks : []).map((network) => ({
      ...network,
      root_id: information.device_id,
      root_type: information.type,
    })),
  });

let information: Frame | undefined;

/** Reads what a device says that is being set up over the manager's link; `answer` speaks to it. */
export function BluetoothConfigHandler(
  frame: Frame,
  onMessage: ConfigListener | null,
  answer: (text: string) => void,
) {
  if (frame.cmd === BluetoothConfigCmd.KEY_GET_INFO) {
    information = { ...frame, wfs: [] };
    if (!equalVal(frame.type, ROOT_TYPE_SMART_LOOK)) return;
    onMessage?.(frame);
    answer(BluetoothConfigCmd.getCmdSlockConfigSuccess());
  } else if (frame.cmd === BluetoothConfigCmd.KEY_GET_INFO_WF) {
    if (!information) return;
    addNetworks(frame.wfs, information);
    onMessage?.({ cmd: BluetoothConfigCmd.KEY_RES_STATE_CONNECT });
    appStore.dispatch({ type: 'SET_STATE_LOAD_INDEX', data: true });
  } else onMessage?.(frame);
}
