import { formatSmartNumber, isTextEmpty } from '../app/helpers/values';
import type { Numeric } from '../app/records';

/** What was counted; the server has nothing, or null, of a time without readings. */
export const inKWh = (value: Numeric | null | undefined): string =>
  `${isTextEmpty(value) ? '--' : formatSmartNumber(value)} kWh`;

/**
 * An amount as somebody types it: "1984", or "1.984" as the app writes it. Nobody counts thousandths of a đồng or of a
 * kWh, so three digits behind a sign are thousands.
 */
export const amountOf = (text: string): number =>
  Number(text.replace(/[.,](?=\d{3}(?!\d))/g, '').replace(',', '.'));
