import type { BackKey } from './types';

/** Does nothing: on phones, dialogs and the navigation handle the back key themselves. */
export const backKey = { handle(_goBack, _depth) {} } satisfies BackKey;
