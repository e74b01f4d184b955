/**
 * The equality of ids, kinds, codes, roles and flags, which arrive as numbers or as their texts: 1 equals
 * "1". A missing value equals only a missing one.
 */
export function equalVal(a: unknown, b: unknown): boolean {
  if (a === b) return true;
  if (typeof a === 'number' && typeof b === 'string') return b.trim() !== '' && Number(b) === a;
  if (typeof b === 'number' && typeof a === 'string') return a.trim() !== '' && Number(a) === b;
  return (a ?? null) === null && (b ?? null) === null;
}

/** True for a missing value and for an empty text; blanks count as text. */
export const isTextEmpty = (value: unknown): value is null | undefined | '' =>
  value === undefined || value === null || value === '';

export const isListEmpty = (list: unknown): boolean => !Array.isArray(list) || list.length === 0;

/** Whether it is a finite number or the text of one. */
export const isNumeric = (value: unknown): boolean =>
  typeof value === 'number'
    ? Number.isFinite(value)
    : typeof value === 'string' && value.trim() !== '' && Number.isFinite(Number(value));
