import { padNumber } from '../../app/helpers/values';
import type { Numeric } from '../../app/records';

export interface NumberRange {
  /** 0 when left out */
  min?: Numeric;
  /** no entry itself */
  max: Numeric;
  /** 1 when left out */
  stepData?: Numeric;
  /** plain numbers in place of two digits */
  isNoConvertTime?: boolean;
}

/** The numbers from `min` to below `max`. Sums of decimals are rounded, so that 0.4 and 0.2 make 0.6. */
export function numbersOf({ min = 0, max, stepData }: NumberRange): number[] {
  const first = Number(min) || 0;
  const step = Number(stepData) || 1;
  const count = Math.max(0, Math.ceil((Number(max) - first) / step - 1e-9));
  return Array.from({ length: count }, (_, index) => +(first + index * step).toFixed(6));
}

/** Numbers with one decimal, or two digits. */
export const textOf = (value: Numeric, isDecimal?: boolean) =>
  isDecimal ? Number(value).toFixed(1) : padNumber(value);
