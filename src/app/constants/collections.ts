/** `version` of a scene. Those of the newest are run by the server, all others by the phone. */
export const COLLECTION_BASE_V2 = 2;
export const COLLECTION_BASE_V3 = 3;

/** Colours of scenes: readable as an icon on a card in both themes, and under a white icon. */
export const COLLECTION_BG_COLORS = [
  '#1C834E',
  '#2B75C0',
  '#875AD2',
  '#B45A18',
  '#C64755',
  '#148080',
  '#956B0B',
  '#B54C92',
] as const;

/** `type` of a scene's step that only waits; its `action` are the seconds */
export const DELAY_COLLECTION = '3';
