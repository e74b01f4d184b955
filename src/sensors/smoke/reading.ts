import type { Peripheral } from '../../platform/bluetooth/types';

/** What a smoke sensor advertises all the time, for its test. */
export interface SmokeReading {
  /** root id of the sensor */
  id: string;
  /** dBm */
  rssi: number;
  /** of its light, before and after the smoke chamber */
  valuePhat: number;
  valueAfterPhat: number;
  /** the difference at which it rings */
  valueNguong: number;
  isWarning: boolean;
}

const SERVICE = 'FAFC';
const LENGTH = 23;
const ID_LENGTH = 16;

/** The reading in an advertisement; none in those of other devices. */
export function readingOf({ advertising, rssi = 0 }: Peripheral): SmokeReading | undefined {
  const data = Object.entries(advertising.serviceData ?? {}).find(
    ([uuid]) => uuid.toUpperCase() === SERVICE,
  );
  const bytes = data?.[1]?.bytes;
  if (bytes?.length !== LENGTH) return;
  const id = bytes
    .slice(0, ID_LENGTH)
    .map((byte) => byte.toString(16).padStart(2, '0'))
    .join('')
    .toUpperCase();
  const number = (at: number) => (bytes[at] ?? 0) + (bytes[at + 1] ?? 0) * 256;
  const [valuePhat, valueAfterPhat, valueNguong] = [number(17), number(19), number(21)];
  const isWarning = valuePhat - valueAfterPhat >= valueNguong;
  return { id, rssi, valuePhat, valueAfterPhat, valueNguong, isWarning };
}
