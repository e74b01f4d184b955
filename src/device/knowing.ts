import type { DeviceRecord } from '../app/records';

/**
 * Who knows a field best, when a house is loaded anew or after the app was closed:
 * - `device`: it answers when it is asked; until then its last word holds. So it is with every field that a family
 *   does not name.
 * - `server`: the device tells it only when it changes. The server has heard that also while this app was not there.
 * - a function: the same, read out of another field of the server's record; nothing when that does not say.
 * - `moment`: told only when it changes, and kept by nobody. It is forgotten with the end of the app.
 */
type Knower<T = unknown> = 'device' | 'server' | 'moment' | ((sent: DeviceRecord) => T | undefined);

export type Knowers = { [Field in keyof DeviceRecord]?: Knower<DeviceRecord[Field]> };

const isOfServer = (knower: unknown) => knower === 'server' || typeof knower === 'function';

/** The fields that the server knows best. */
export const fieldsOfServer = (knowers: Knowers = {}) =>
  (Object.keys(knowers) as (keyof DeviceRecord)[]).filter((field) => isOfServer(knowers[field]));

/** What the server's record says of a field that it knows best. */
export function serversWord(field: keyof DeviceRecord, knowers: Knowers, sent: DeviceRecord) {
  const knower = knowers[field];
  return typeof knower === 'function' ? knower(sent) : sent[field];
}

/** The record as it may be stored: without what may have changed when it is read again. */
export function withoutMoments(device: DeviceRecord, knowers: Knowers = {}): DeviceRecord {
  const stored: Record<string, unknown> = { ...device };
  for (const [field, knower] of Object.entries(knowers))
    if (knower === 'moment') delete stored[field];
  return stored as unknown as DeviceRecord;
}
