import { fieldsOf } from '../app/helpers/values';
import type { DeviceMetaEntry, DeviceRecord } from '../app/records';

/** What the server keeps with a device under this key. It sends some entries in a field of their own only. */
export const metaEntry = (device: DeviceRecord, key: string): DeviceMetaEntry | undefined =>
  device.meta?.find(({ meta_key }) => meta_key === key) ??
  (fieldsOf(device)[key] as DeviceMetaEntry | undefined);
