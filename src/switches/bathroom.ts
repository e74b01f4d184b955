import { ROOT_TYPE_WALL_SWITCH_WC } from '../app/constants/kinds';
import type { DeviceRecord } from '../app/records';
import type { Thunk } from '../app/store';
import type { Frame } from '../device/family';
import { userNumber } from '../device/frames/DeviceCmd';
import { frameText } from '../device/frames/frame';
import { SwitchCmdNew } from '../device/frames/SwitchCmdNew';
import { getDeviceListByRootID } from '../device/lookup';
import { handlerResponsePowerWCMode, handlerResponseSwitch } from '../device/switching/replies';

const tell = (code: number, more: Record<string, unknown> = {}) =>
  frameText({ u: userNumber(), [ROOT_TYPE_WALL_SWITCH_WC]: code, ...more });

/** Commands of bathroom switches, which can follow a presence sensor. */
export class WCCmd extends SwitchCmdNew {
  static readonly KEY_DEVICE_LINK_PRESENSE_SENSOR = 350;
  static readonly KEY_DEVICE_GET_INFO_LINK = 352;
  static readonly KEY_DEVICE_CONTROL_LINK_WC = 353;
  static readonly KEY_DEVICE_DELETE_LINK_PRESENSE_SENSOR = 354;

  /** `mac` is the sensor's Bluetooth address. */
  static getCmdLinkPresenseSensor = (id: string, mac: string) =>
    tell(WCCmd.KEY_DEVICE_LINK_PRESENSE_SENSOR, { id, mac });
  static getCmdInfoLinkPresenseSensor = () => tell(WCCmd.KEY_DEVICE_GET_INFO_LINK);
  /** 1: it follows the sensor. */
  static getCmdControlLinkPresenseSensor = (en: number) =>
    tell(WCCmd.KEY_DEVICE_CONTROL_LINK_WC, { en });
  static getCmdDeleteLinkPresenseSensor = () => tell(WCCmd.KEY_DEVICE_DELETE_LINK_PRESENSE_SENSOR);
}

const NOT_LINKED = 2;

/** Reads what bathroom switches say of their link; all else is read as that of any switch. */
export const handlerResponseSwitchWC =
  (device: DeviceRecord, frame: Frame): Thunk =>
  (dispatch) => {
    const { id, en } = frame;
    const put = (state: unknown, name?: string) =>
      dispatch(handlerResponsePowerWCMode(device.topicpub, Number(state), name));
    switch (frame[device.root_type]) {
      case WCCmd.KEY_DEVICE_LINK_PRESENSE_SENSOR:
        return;
      case WCCmd.KEY_DEVICE_GET_INFO_LINK:
        return id ? put(en, getDeviceListByRootID(String(id))[0]?.name ?? '') : put(NOT_LINKED);
      case WCCmd.KEY_DEVICE_CONTROL_LINK_WC:
        return put(en, device.linkNameRada);
      case WCCmd.KEY_DEVICE_DELETE_LINK_PRESENSE_SENSOR:
        return put(NOT_LINKED);
      default:
        dispatch(handlerResponseSwitch(device, frame));
    }
  };
