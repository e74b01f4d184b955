import {
  KEY_EXTRA_COSTS_HISTORY,
  KEY_ROOM_BILL_DATE_HISTORY,
  KEY_ROOM_NAME_HISTORY,
  KEY_ROOM_PAYMENT_DATE_HISTORY,
  KEY_ROOM_PRICE_HISTORY,
  KEY_ROOM_RATE_HISTORY,
  KEY_ROOM_WATER_HISTORY,
} from '../app/constants/storageKeys';
import type { Numeric } from '../app/records';
import { getText, removeText, setLocalStorage } from '../app/storage';

// The next room of a house mostly costs what the last one did: its form begins with those values.

/** Where the values of the form's fields are remembered. */
export const historyKeys = {
  roomName: KEY_ROOM_NAME_HISTORY,
  roomPrice: KEY_ROOM_PRICE_HISTORY,
  electricPrice: KEY_ROOM_RATE_HISTORY,
  waterPrice: KEY_ROOM_WATER_HISTORY,
  closeDate: KEY_ROOM_BILL_DATE_HISTORY,
  paymentDate: KEY_ROOM_PAYMENT_DATE_HISTORY,
};

/** Remembers what was typed, the newest first. What cannot be remembered is let go. */
export async function saveInputHistory(key: string, value: Numeric, most = 1): Promise<void> {
  const text = String(value || '').trim();
  if (!text) return;
  try {
    const known: string[] = JSON.parse((await getText(key)) ?? '[]');
    const others = known.filter((entry) => entry !== text);
    await setLocalStorage(key, [text, ...others].slice(0, most));
  } catch {
    // What is stored there stays.
  }
}

/** Forgets all of it. */
export const resetRoomInputHistory = () =>
  Promise.allSettled([...Object.values(historyKeys), KEY_EXTRA_COSTS_HISTORY].map(removeText));
