export const SUGGESTION_DONE = 'SUGGESTION_DONE';

/** A device has been set up in a way that the app may have suggested: then the server hears that it was done. */
export const suggestionDone = (rootId: string) => ({ type: SUGGESTION_DONE, rootId });
