import type { DeviceRecord } from '../../app/records';

function copy(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) return value.map(copy);
  const prototype = Object.getPrototypeOf(value);
  if (prototype !== Object.prototype && prototype !== null) return value;
  const copied: Record<string, unknown> = {};
  for (const key in value) copied[key] = copy((value as Record<string, unknown>)[key]);
  return copied;
}

/** Fields that aren't copied: the Bluetooth connection and the keys exist only once per device. */
const shared = new Set<string>(['devicesBle', 'aesKey', 'aesIV'] satisfies (keyof DeviceRecord)[]);

/** Deep copy of a record. */
export function copyDevice(device: DeviceRecord): DeviceRecord {
  const copied: Record<string, unknown> = { ...device };
  for (const field in copied)
    if (typeof copied[field] === 'object' && !shared.has(field))
      copied[field] = copy(copied[field]);
  return copied as unknown as DeviceRecord;
}

export const copiesById = (devices: readonly DeviceRecord[]): ReadonlyMap<string, DeviceRecord> =>
  new Map(devices.map((device) => [String(device.id), copyDevice(device)]));
