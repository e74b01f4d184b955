import { FAN_OEM_TURN_OFF_MODE } from '../../app/constants/fans';
import { ROOT_TYPE_IR_WIFI_V2 } from '../../app/constants/kinds';
import type { DeviceRecord, Numeric } from '../../app/records';
import { appStore } from '../../app/store';
import { hasRefused } from '../../device/ask';
import { changeDevice } from '../../device/changes';
import { type DeviceReply, type Frame, familyOf } from '../../device/family';
import { DeviceCmd } from '../../device/frames/DeviceCmd';
import { handlerResponseSwitch } from '../../device/switching/replies';
import { FanOemCmd, TENTHS } from './FanOemCmd';

declare module '../../app/records' {
  interface DeviceRecord {
    /** 1: it beeps */
    buzz?: Numeric;
    /** true while the battery is being charged */
    batteryStt?: unknown;
    /** volts / 1000 */
    mV?: Numeric;
    /** 1: it follows the temperature of the room */
    autoMode?: Numeric;
    /** °C: from there on it runs at its first, second and third level */
    thresh1?: number;
    thresh2?: number;
    thresh3?: number;
  }
}

/** Members of its frames, and the fields of its record that they stand in. */
const fields: Record<string, keyof DeviceRecord> = {
  ...{ mode: 'mode', lv: 'level', pcn: 'pcn', swing: 'swing', lamp: 'lamp', buzz: 'buzz' },
  ...{ battery: 'battery', batteryStt: 'batteryStt', mV: 'mV', auto: 'autoMode' },
};
/** in tenths of a degree */
const temperatures = ['temp', 'thresh1', 'thresh2', 'thresh3'] as const;

const infos: readonly unknown[] = [DeviceCmd.CODE_ESP_ONLINE, DeviceCmd.CODE_GET_ESP_INFO];
/** What a fan says as the hub of remotes: sent, learned, heard, found a brand. */
const infraredCodes: readonly unknown[] = [1, 3, 10, 17];
const own: readonly unknown[] = [
  ...[FanOemCmd.CODE_CONTROL_FAN, FanOemCmd.CODE_CONTROL_FAN_COLLECTION],
  ...[FanOemCmd.CODE_CONTROL_BUZZ, FanOemCmd.CODE_CONTROL_LAMP],
  ...[FanOemCmd.CODE_CONTROL_SMART_MODE, FanOemCmd.CODE_GET_SMART_MODE],
  FanOemCmd.CODE_BLE_INFO_DEVICE,
];

/** What a fan tells of itself. Every answer names what it is about. */
function toldBy(frame: Frame): Partial<DeviceRecord> {
  const told: Partial<DeviceRecord> = {};
  for (const [member, field] of Object.entries(fields))
    if (frame[member] !== undefined && frame[member] !== null)
      Object.assign(told, { [field]: frame[member] });
  for (const name of temperatures)
    if (frame[name] !== undefined) told[name] = Number(frame[name]) / TENTHS;
  if (told.mode !== undefined)
    told.value = Number(told.mode) === FAN_OEM_TURN_OFF_MODE ? 'off' : 'on';
  return told;
}

/** Reads what one of the maker's own fans says, which also is an infrared hub and has the clock of a switch. */
export function HandlerResponseFanOem(reply: DeviceReply) {
  const { device, frame } = reply;
  const code = frame[device.root_type];
  if (infraredCodes.includes(code)) return void familyOf(ROOT_TYPE_IR_WIFI_V2)?.onReply?.(reply);
  const isInfo = infos.includes(code);
  if (isInfo || !own.includes(code)) appStore.dispatch(handlerResponseSwitch(device, frame));
  if (isInfo || (own.includes(code) && !hasRefused(frame)))
    appStore.dispatch(changeDevice(device, toldBy(frame)));
}
