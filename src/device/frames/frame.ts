import { isNumeric } from '../../app/helpers/values';
import type { Numeric } from '../../app/records';

/** The text of a command. Members without a value are left out; the others keep their order. */
export const frameText = (members: Record<string, unknown>): string => JSON.stringify(members);

/** A whole number from a number or its text, as records hold it. */
export const whole = (value: unknown): number => Number.parseInt(String(value), 10);

/** Devices take numbers bare, also where a record holds them as text. */
export const bare = (value: Numeric | undefined) => (isNumeric(value) ? Number(value) : value);
