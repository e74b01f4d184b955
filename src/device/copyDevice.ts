import type { DeviceRecord } from '../app/records';

function copy<T>(value: T): T {
  if (Array.isArray(value)) return value.map(copy) as T;
  if (typeof value !== 'object' || value === null) return value;
  const prototype = Object.getPrototypeOf(value);
  if (prototype !== Object.prototype && prototype !== null) return value;
  return Object.fromEntries(Object.entries(value).map(([key, member]) => [key, copy(member)])) as T;
}

/**
 * A record of its own, down to its last member. The tiles that listen to the device and its Bluetooth
 * link stay the same objects: there is one of each, whoever holds the record.
 */
export function copyDevice(device: DeviceRecord): DeviceRecord {
  const { listeners, devicesBle, ...fields } = device;
  const copied = copy(fields) as DeviceRecord;
  if (listeners) copied.listeners = listeners;
  if (devicesBle !== undefined) copied.devicesBle = devicesBle;
  return copied;
}
