/** A character that keyboards can't type */
const MARK = '\uE000';

/**
 * The id of an entry that the server hasn't returned yet, so its real id is unknown. Requests that contain it are not
 * sent.
 */
export const newId = (at: number | string = '') => `${MARK}new ${at}`;

/** Whether a field, URL or JSON text contains the result of `newId`. */
export const hasNewId = (text: string) =>
  text.includes(MARK) || text.includes(encodeURIComponent(MARK));
