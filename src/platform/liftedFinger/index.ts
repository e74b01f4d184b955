import type { LiftedFinger } from './types';

/** On a phone the touch stays with what it began on. */
export const liftedFinger = { ignoreNext() {} } satisfies LiftedFinger;
