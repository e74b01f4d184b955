import type { Id } from '../app/records';
import type { RootState } from '../app/store';

/** Every LED network has as many. They are never made or deleted, only filled and emptied. */
export const GROUPS = 16;

const none: readonly number[] = new Array(GROUPS).fill(0);

/** 1 for each group of the network that has lamps, as its root has told. */
export const groupFlags = (state: RootState, rootId: Id): readonly number[] =>
  state.dLed.groupAvailableMap[rootId] ?? none;
