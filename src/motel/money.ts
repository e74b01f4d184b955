import { formatMoney } from '../app/helpers/values';

// Amounts come in three forms: "3500.00" from the server, "3,500" as people type them here, "1.500.000,5" on
// bills. Read them with the function of their form, or a room costs a hundred times as much.

/** An amount as the server sends it or as it is typed; 0 for what is none. */
export const readAmount = (amount: unknown): number =>
  Number.parseFloat(String(amount ?? '').replace(/[^\d.]/g, '')) || 0;

/** The whole amount of the server as a field holds it: "3500.00" as "3,500", nothing as an empty field. */
export const toField = (amount: unknown): string =>
  groupDigits(String(Math.round(readAmount(amount))));

/** Groups what is typed into a field of money, and drops all that is no digit. */
export const groupDigits = (text: string): string =>
  text
    .replace(/\D/g, '')
    .replace(/^0+/, '')
    .replace(/\B(?=(\d{3})+$)/g, ',');

/** "2.000.000 VNĐ" or "2,000,000 VNĐ", as the phone groups numbers */
export const formatVND = (amount: unknown): string =>
  `${Math.round(readAmount(amount)).toLocaleString()} VNĐ`;

/** The same with dots on every phone, and a minus sign where there is one. */
export const formatCurrencyVND = (amount: unknown): string =>
  `${formatMoney(Number.parseFloat(String(amount ?? '')) || 0, true)} VNĐ`;

/** The amount with which a text ends: "Internet 100.000" */
export function parsePriceToInt(text: string): number {
  const [price = ''] = /\d[\d.,]*$/.exec(text) ?? [];
  return Number(price.replace(/[.,]/g, ''));
}

/** A number of a bill in Vietnamese notation; a text is read in that notation too. */
export function formatAmout(value: unknown, { decimals = 0 } = {}): string {
  if (value === undefined || value === null || value === '') return '';
  const number =
    typeof value === 'number' ? value : Number(String(value).replace(/\./g, '').replace(/,/g, '.'));
  if (Number.isNaN(number)) return '';
  const rounded = Math.round(number * 10 ** decimals) / 10 ** decimals;
  return rounded.toLocaleString('vi-VN', {
    minimumFractionDigits: decimals,
    maximumFractionDigits: decimals,
  });
}
