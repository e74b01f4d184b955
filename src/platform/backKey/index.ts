import type { BackKey } from './types';

/** Dialogs and the navigation listen to the phone's key themselves. */
export const backKey = { handle(_goBack, _depth) {} } satisfies BackKey;
