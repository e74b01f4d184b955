// What the server keeps of a blind's shape: `classify` and `direction` of its meta entries.
export const BLIND_CLASSIFY_ONE_WINDOW = '1';
export const BLIND_CLASSIFY_TWO_WINDOWS = '2';
export const BLIND_DIRECTION_RIGHT = '1';
export const BLIND_DIRECTION_LEFT = '2';

/** `data_extra.isScroll` of a blind that is rolled up, not drawn aside */
export const TYPE_BLIND_SCROLL = 1;

export const BlindKey = {
  /** field of the record: how far it is with learning a radio remote */
  processLearnRf: 'processLearnRf',
} as const;
