import type { TouchRelease } from './types';

/** On phones, a touch stays with the element on which it started. */
export const touchRelease = { ignoreNext() {} } satisfies TouchRelease;
