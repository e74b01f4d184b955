import { KEY_ACTION_COLLECTION, KEY_ACTION_USER } from '../../app/constants/actions';
import type { DeviceRecord, Numeric } from '../../app/records';
import { DeviceCmd, userNumber } from '../../device/frames/DeviceCmd';
import { frameText, whole } from '../../device/frames/frame';

type Fan = Pick<DeviceRecord, 'root_type'>;

/** What a fan can be told at once. */
export interface FanState {
  /** `FAN_OEM_..._MODE` */
  mode?: number;
  /** 1 to 3 */
  lv?: number;
  pcn?: number;
  /** 1: it turns from side to side */
  swing?: number;
  /** 0 off, 1 to 3 */
  lamp?: number;
}
const members = ['mode', 'swing', 'lv', 'pcn', 'lamp'] as const;

const tell = ({ root_type: kind }: Fan, code: number, more: Record<string, unknown> = {}) =>
  frameText({ u: userNumber(), [kind]: code, ...more });
/** The thresholds travel in tenths of a degree. */
export const TENTHS = 10;

/** Commands of the maker's own fans. */
export class FanOemCmd {
  static readonly CODE_CONTROL_FAN = 20;
  static readonly CODE_CONTROL_FAN_COLLECTION = 21;
  static readonly CODE_CONTROL_TEMP = 23;
  static readonly CODE_CONTROL_BUZZ = 24;
  static readonly CODE_CONTROL_LAMP = 25;
  static readonly CODE_CONTROL_BATTERY_SAVER = 26;
  static readonly CODE_CONTROL_SMART_MODE = 27;
  static readonly CODE_GET_SMART_MODE = 28;
  static readonly CODE_GET_FAN_BATTERY = 29;
  static readonly CODE_BLE_INFO_DEVICE = 107;

  static getWifiDevice = (fan: Fan) => tell(fan, DeviceCmd.CODE_ESP_ONLINE);
  static getStateDevice = (fan: Fan) => tell(fan, DeviceCmd.CODE_GET_ESP_INFO);

  /** What is not known goes out as null: the fan leaves it as it is. */
  static controlFanOem = (fan: Fan, state: FanState, act_id: number = KEY_ACTION_USER) => {
    const { mode, lv, pcn, swing, lamp } = state;
    const told = { mode, lv, pcn, swing, lamp };
    return tell(fan, FanOemCmd.CODE_CONTROL_FAN, {
      ...Object.fromEntries(Object.entries(told).map(([name, value]) => [name, whole(value)])),
      act_id,
    });
  };
  /** Only what is given changes. */
  static controlFanOemCollection = (fan: Fan, state: FanState, act_id = KEY_ACTION_COLLECTION) =>
    tell(fan, FanOemCmd.CODE_CONTROL_FAN_COLLECTION, {
      ...Object.fromEntries(members.map((name) => [name, state[name] ?? undefined])),
      act_id,
    });

  /** 1: it beeps. */
  static controlBuzz = (fan: Fan, buzz: Numeric) =>
    tell(fan, FanOemCmd.CODE_CONTROL_BUZZ, { buzz: whole(buzz), act_id: KEY_ACTION_USER });
  static controlLamp = (fan: Fan, lamp: Numeric) =>
    tell(fan, FanOemCmd.CODE_CONTROL_LAMP, { lamp: whole(lamp), act_id: KEY_ACTION_USER });

  /** The temperatures, °C, from which it runs at its three levels, and whether it does so now. */
  static setInfoSmartMode = (fan: Fan, auto: number, thresholds: readonly number[]) => {
    const [thresh1, thresh2, thresh3] = thresholds.map((degrees) => Math.round(degrees * TENTHS));
    return tell(fan, FanOemCmd.CODE_CONTROL_SMART_MODE, { auto, thresh1, thresh2, thresh3 });
  };
  static getInfoSmartMode = (fan: Fan) => tell(fan, FanOemCmd.CODE_GET_SMART_MODE);
}
