import { FlagGlobal } from '../app/flags';
import { fieldsOf } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { familyOf } from './family';

// Views of a device that are told when its record has changed, and what decides whether they draw anew.

type Device = DeviceRecord | null | undefined;
type Listener = (device: DeviceRecord) => void;

export function addListener(device: Device, key: string, listener: Listener) {
  if (!device || !key) return;
  device.listeners ??= {};
  device.listeners[key] = listener;
}

export function removeListener(device: Device, key: string) {
  if (device?.listeners) delete device.listeners[key];
}

/** Runs after every change of a record that the store has taken. */
export function updateUI(device: DeviceRecord) {
  for (const listener of Object.values(device.listeners ?? {})) listener?.(device);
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
  'inputs',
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
] as const;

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

/** The state that the view has to draw, or null when it draws it already. */
export function getNextStateIfNeedUpdateItemDeviceUI(
  device: DeviceRecord,
  key: string,
): string | null {
  const state = tileState(device);
  if (FlagGlobal.pre[key] === state) return null;
  FlagGlobal.pre[key] = state;
  FlagGlobal.pre[device.id] = state;
  return state;
}

/** tag of the tiles in the list of suggested devices */
export const TAG_DEVICE_ITEM_SUGGEST = 'suggest';

interface TileProps {
  device: DeviceRecord;
}

/** Tells React that a suggested device's tile need not be drawn again with its parent. */
export function AreEqualItemDeviceForMemo(previous: TileProps, { device }: TileProps): boolean {
  const state = tileState(device);
  const isSame = tileState(previous.device) === state && FlagGlobal.pre[device.id] === state;
  const keys = Object.keys(device.listeners ?? {});
  for (const key of [device.id, ...keys]) FlagGlobal.pre[key] = state;
  return isSame && keys.some((key) => key.includes(TAG_DEVICE_ITEM_SUGGEST));
}

/** Another house or another user: everything is drawn anew. */
export function resetPreStateOfDevice() {
  FlagGlobal.pre = {};
}
