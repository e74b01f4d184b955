/** `version` of a scene. Those of the newest are run by the server, all others by the phone. */
export const COLLECTION_BASE_V2 = 2;
export const COLLECTION_BASE_V3 = 3;

/** Colours of scenes: readable as an icon on a card in both themes, and under a white icon. */
export const COLLECTION_BG_COLORS = [
  '#1E8A52',
  '#2F7FD0',
  '#8A5CD6',
  '#C8641B',
  '#D14B5A',
  '#168A8A',
  '#A97A0C',
  '#C2519C',
] as const;
