import { useEffect, useState, useSyncExternalStore } from 'react';

/** Dialogs that nobody has asked for, in the order in which they show. */
let waiting: readonly object[] = [];
const followers = new Set<() => void>();

function change(next: readonly object[]) {
  waiting = next;
  for (const follow of followers) follow();
}
const follow = (changed: () => void) => {
  followers.add(changed);
  return () => void followers.delete(changed);
};

/**
 * Whether a dialog that opens by itself may show now: such dialogs come one after the other, never on top of each
 * other. `isFirst` puts one before those that are there, which come back after it.
 */
export function useTurn(isWanted: boolean, isFirst = false): boolean {
  const [me] = useState(() => ({}));
  useEffect(() => {
    if (!isWanted) return;
    change(isFirst ? [me, ...waiting] : [...waiting, me]);
    return () => change(waiting.filter((one) => one !== me));
  }, [isWanted, isFirst, me]);
  return useSyncExternalStore(follow, () => waiting[0] === me) && isWanted;
}
