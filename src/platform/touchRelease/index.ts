import type { TouchRelease } from './types';

/** Does nothing: on phones, a touch stays with the element on which it started. */
export const touchRelease = { ignoreNext() {} } satisfies TouchRelease;
