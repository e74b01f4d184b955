import { formatMoney, writeNumber } from '../app/helpers/values';

// Amounts come as "3500.00" from the server, and as "3.500" or "3,500" from fields, as the language writes them. Read them
// with the function of their form, or a room costs a hundred times as much.

/** An amount as the server sends it; 0 for what is none. */
export const readAmount = (amount: unknown): number =>
  Number.parseFloat(String(amount ?? '').replace(/[^\d.]/g, '')) || 0;

/** The whole amount of the server as a field holds it: "3500.00" as "3.500", nothing as an empty field. */
export const toField = (amount: unknown): string =>
  groupDigits(String(Math.round(readAmount(amount))));

/** The amount that a field holds. */
export const readField = (text: string): number => Number(text.replace(/\D/g, ''));

/** Groups what is typed into a field of money, and drops all that is no digit. */
export function groupDigits(text: string): string {
  const amount = readField(text);
  return amount ? writeNumber(amount, 0) : '';
}

/**
 * A number as people write it: "1.513,98", and also "1513.98", since some keyboards have no comma. What groups three
 * digits is no decimal sign: "1.514" is read as bills show it. NaN for what is no number.
 */
export function readTyped(text: string): number {
  const typed = text.trim();
  if (/^[1-9]\d{0,2}([.,])\d{3}(\1\d{3})*$/.test(typed)) return Number(typed.replace(/\D/g, ''));
  const parts = /^(\d+|\d{1,3}(?:[.,]\d{3})+)(?:[.,](\d*))?$/.exec(typed);
  return parts ? Number(`${parts[1]?.replace(/\D/g, '')}.${parts[2] ?? ''}`) : Number.NaN;
}

/** "2.000.000 VNĐ", and a minus sign where there is one */
export const formatCurrencyVND = (amount: unknown): string =>
  `${formatMoney(Number.parseFloat(String(amount ?? '')) || 0, true)} VNĐ`;

/** The amount with which a text ends: "Internet 100.000" */
export function parsePriceToInt(text: string): number {
  const [price = ''] = /\d[\d.,]*$/.exec(text) ?? [];
  return Number(price.replace(/[.,]/g, ''));
}

/** A number of a bill; a text is read as Vietnamese people write it. */
export function formatAmout(value: unknown, { decimals = 0 } = {}): string {
  if (value === undefined || value === null || value === '') return '';
  const number =
    typeof value === 'number' ? value : Number(String(value).replace(/\./g, '').replace(/,/g, '.'));
  if (Number.isNaN(number)) return '';
  return writeNumber(number, decimals, true);
}

/** How many there are of something on a bill, and what they come to; "-" while nobody has told. */
export const countText = (count: number | undefined): string =>
  count === undefined ? '-' : formatAmout(count, { decimals: count % 1 ? 2 : 0 });
export const sumText = (count: number | undefined, amount: number): string =>
  count === undefined ? '-' : formatAmout(count * amount);
