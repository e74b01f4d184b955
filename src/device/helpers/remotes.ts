import {
  ROOT_TYPE_FAN_OEM_AC,
  ROOT_TYPE_FAN_OEM_DC,
  ROOT_TYPE_FAN_OEM_IR,
  ROOT_TYPE_IR_CHILD,
  ROOT_TYPE_IR_CHILD_V2,
  ROOT_TYPE_IR_WIFI,
  ROOT_TYPE_IR_WIFI_V2,
} from '../../app/constants/kinds';
import { IR_WIFI_V2_PRO } from '../../app/constants/remotes';
import type { DeviceMetaEntry, DeviceRecord, Numeric } from '../../app/records';
import { FunctionCustom } from '../FunctionCustom';
import { getDeviceListByRootID } from '../lookup';

type Device = DeviceRecord | null | undefined;

/** One key of a remote, as the server keeps it. */
export interface RemoteKey {
  key_name: string;
  key_value: string;
}
declare module '../../app/records' {
  interface DeviceRecord {
    /** IR remotes: root id of the hub or fan that sends for them */
    irchild_root_id?: DeviceMetaEntry;
    /** IR remotes: their keys */
    remote?: RemoteKey[];
  }
}

// Keys that tell what an air-conditioner can be set to.
export const KEY_DATA_MODE = 'mode';
export const KEY_DATA_FAN = 'fan';
export const KEY_DATA_AC_SWING_V = 'swingv';
export const KEY_DATA_AC_SWING_H = 'swingh';
export const KEY_TEMP_MIN = 'temp_min';
export const KEY_TEMP_MAX = 'temp_max';

export const isRootTypeIR = (kind: string | undefined): boolean =>
  kind === ROOT_TYPE_IR_WIFI || kind === ROOT_TYPE_IR_WIFI_V2;

const hubIdOf = (device: Device) => device?.irchild_root_id?.value;

const fans = [ROOT_TYPE_FAN_OEM_DC, ROOT_TYPE_FAN_OEM_IR, ROOT_TYPE_FAN_OEM_AC];
const hubs: Record<string, string> = {
  [ROOT_TYPE_IR_WIFI]: ROOT_TYPE_IR_WIFI,
  [ROOT_TYPE_IR_CHILD]: ROOT_TYPE_IR_WIFI,
  [ROOT_TYPE_IR_WIFI_V2]: ROOT_TYPE_IR_WIFI_V2,
  [ROOT_TYPE_IR_CHILD_V2]: ROOT_TYPE_IR_WIFI_V2,
};

/** The kind under which IR commands for a device are sent: that of its hub, which can be a fan. */
export function getRootTypeIR(device: DeviceRecord): string | null | undefined {
  const { root_type: kind } = device;
  if (FunctionCustom.isTypeIRChild(kind)) {
    const hub = hubIdOf(device);
    if (!hub) return null;
    const fan = fans.find((text) => hub.includes(text));
    if (fan) return fan;
  }
  return FunctionCustom.isTypeFanOem(kind) ? kind : hubs[kind];
}

/** A remote whose hub tells what somebody has set with the old remote. */
export const checkIsIrPro = (device: Device): boolean =>
  device?.root_type === ROOT_TYPE_IR_CHILD_V2 &&
  getDeviceListByRootID(hubIdOf(device) ?? '')[0]?.root_extra === IR_WIFI_V2_PRO;

interface Choice {
  name: string;
  code: Numeric;
}

/** How an air-conditioner is set until somebody sets it. Fails for a remote that is none of one. */
export function getDefaultPropertiesParamsAC(device: DeviceRecord) {
  const textOf = (name: string) =>
    device.remote?.findLast((key) => key.key_name === name)?.key_value;
  const choose = (name: string, wanted: string) => {
    const choices: Choice[] = JSON.parse(textOf(name) ?? '');
    const choice = choices.findLast((entry) => entry.name === wanted) ?? choices[0];
    if (!choice) throw new Error(`The remote has no ${name}`);
    return choice.code;
  };
  const limit = (name: string) => {
    const degrees = Number.parseInt(textOf(name) ?? '', 10);
    if (Number.isNaN(degrees)) throw new Error(`The remote has no ${name}`);
    return degrees;
  };
  const swing = (name: string) => (textOf(name) === undefined ? undefined : choose(name, 'auto'));
  const [swingV, swingH] = [swing(KEY_DATA_AC_SWING_V), swing(KEY_DATA_AC_SWING_H)];
  return {
    mode: choose(KEY_DATA_MODE, 'cool'),
    fan: choose(KEY_DATA_FAN, 'auto'),
    ...(swingV !== undefined && { swingV }),
    ...(swingH !== undefined && { swingH }),
    temp: 25,
    tempMin: limit(KEY_TEMP_MIN),
    tempMax: limit(KEY_TEMP_MAX),
  };
}
