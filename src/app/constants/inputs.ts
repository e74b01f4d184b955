/** the most characters that a name or another one-line text may have */
export const MAX_LENGTH_TEXT_INPUT = 100;
