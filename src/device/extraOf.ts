import type { DeviceDataExtra, DeviceRecord } from '../app/records';

/** The settings that the server keeps with a record. For none it sends an empty text. */
export const extraOf = (device: DeviceRecord | null | undefined): DeviceDataExtra =>
  device?.data_extra || {};
