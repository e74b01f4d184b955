import { IR_WIFI_V2_PRO } from '../../app/constants/remotes';
import type { DeviceMetaEntry, DeviceRecord, Id, Numeric } from '../../app/records';
import { isOf, kindOf } from '../kinds';
import { getDeviceListByRootID } from '../lookup';

type Device = DeviceRecord | null | undefined;

/** One key of a remote, as the server keeps it. */
export interface IrRemoteButton {
  id?: Id;
  key_name: string;
  /** its code, or JSON text about an air-conditioner */
  key_value: string;
  /** its place, on remotes that are laid out on a template */
  key_button?: string | null;
  /** JSON text: its looks there */
  properties?: string | null;
  /** its place and icon, on remotes that are a plain list of keys */
  position?: Numeric;
  icon?: Id;
}
declare module '../../app/records' {
  interface DeviceRecord {
    /** IR remotes: root id of the hub or fan that sends for them */
    irchild_root_id?: DeviceMetaEntry;
    /** IR remotes: their keys */
    remote?: IrRemoteButton[];
  }
}

export const isRootTypeIR = isOf('infraredHub');

const hubIdOf = (device: Device) => device?.irchild_root_id?.value;

/** A remote whose hub tells what somebody has set with the old remote. */
export const checkIsIrPro = (device: Device): boolean =>
  !!kindOf(device?.root_type)?.isSentByFans &&
  getDeviceListByRootID(hubIdOf(device) ?? '')[0]?.root_extra === IR_WIFI_V2_PRO;
