/**
 * A price as somebody types it: "1984", or "1.984" as the app writes money. Nothing costs thousandths of a đồng, so
 * three digits behind a sign are thousands.
 */
export const priceOf = (text: string): number =>
  Number(text.replace(/[.,](?=\d{3}(?!\d))/g, '').replace(',', '.'));
