import { useSyncExternalStore } from 'react';

/** How many dialogs and sheets lie above the screens. */
let covers = 0;
const followers = new Set<() => void>();
const follow = (changed: () => void) => {
  followers.add(changed);
  return () => void followers.delete(changed);
};
function add(count: number) {
  covers += count;
  for (const changed of followers) changed();
}

/** Something lies above the screens, until the function is called that this gives. */
export function coverScreens() {
  add(1);
  return () => add(-1);
}

/** Whether the person cannot see what the screens show. */
export const useIsCovered = () => useSyncExternalStore(follow, () => covers > 0);
