import { fieldsOf } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { familyOf } from './family';

declare module '../app/records' {
  interface DeviceRecord {
    /** `lock_door` or `unlock_door` */
    lockStatus?: number;
    /** what its relay does when somebody is seen: `ThiefCmd.ROLE_*` */
    relay?: Numeric;
    temp?: Numeric;
    humi?: Numeric;
    lux?: Numeric;
    /** 1 while a switch lets current find its way through a person */
    leakage?: number;
  }
}

/** What every tile draws. A family names the further fields of its tiles. */
export const LIST_KEY_TO_UPDATE_ITEM_DEVICE = [
  'name',
  'type_user',
  'root_type',
  'type',
  'status',
  'value',
  'strength',
  'streng',
  'battery',
  'isBleConnecting',
  'data_extra',
  'root_extra',
  // values and warnings
  'temp',
  'humi',
  'percent',
  'lockStatus',
  'leakage',
  'warning',
  'smoke',
  'vlow',
  // modes of sensors, fans, remotes and pumps
  'mode',
  'level',
  'pcn',
  'lamp',
  'swing',
  'category',
  'AC',
  'buoyState',
  'buoyMode',
  'p1',
] as const satisfies (keyof DeviceRecord)[];

/** All that a tile shows of a record, as a text that can be compared. */
export const tileState = (device: DeviceRecord) => {
  const fields = [
    ...LIST_KEY_TO_UPDATE_ITEM_DEVICE,
    ...(familyOf(device.root_type)?.tile?.fields ?? []),
  ];
  return JSON.stringify(
    Object.fromEntries(fields.map((field) => [field, fieldsOf(device)[field]])),
  );
};
