import { useSyncExternalStore } from 'react';
import { KEY_HOLD_HINT } from '../../app/constants/storageKeys';
import { getText, setText } from '../../app/storage';

// Nothing on a tile says that holding it opens the device: one tile tells it, once on each phone.

let teller: string | undefined;
let isSettled = false;
const listeners = new Set<() => void>();
const tell = (id?: string) => {
  teller = id;
  for (const listener of listeners) listener();
};

/** ms in which somebody has read it */
const READ = 10_000;

/** The device is in sight, and its tile has room for it. */
export async function offerHoldHint(id: string) {
  if (isSettled) return;
  isSettled = true;
  if (await getText(KEY_HOLD_HINT)) return;
  void setText(KEY_HOLD_HINT, 'seen').catch(() => {});
  tell(id);
  setTimeout(tell, READ);
}

/** Somebody holds a tile: he knows. */
export function endHoldHint() {
  if (teller) tell();
}

function follow(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
/** Whether the tile of this device tells it. */
export const useHasHoldHint = (id: string) => useSyncExternalStore(follow, () => teller === id);
