import type { DeviceDataExtra, DeviceRecord } from '../app/records';

/** Settings as the server has stored them: none are an empty text, older ones may be JSON text. */
export function normalizeDataExtra(stored: unknown): DeviceDataExtra {
  if (!stored || typeof stored !== 'string') return (stored || {}) as DeviceDataExtra;
  try {
    const extra = JSON.parse(stored);
    return typeof extra === 'object' && extra !== null ? extra : {};
  } catch {
    return {};
  }
}

/** The settings that the server keeps with a record. */
export const extraOf = (device: DeviceRecord | null | undefined): DeviceDataExtra =>
  normalizeDataExtra(device?.data_extra);
