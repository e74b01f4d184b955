const VIETNAM_CODE = '84';

/** The digits after the calling code: without one leading 0, and without that code when it was typed too. */
function nationalPart(text: string, callingCode: string): string {
  const typed = text.trim();
  const prefix = `+${callingCode}`;
  const rest = typed.startsWith(prefix) ? typed.slice(prefix.length) : typed;
  return rest.replace(/^0/, '');
}

export const internationalNumber = (text: string, callingCode: string) =>
  `+${callingCode}${nationalPart(text, callingCode)}`;

/** The number as the server knows it: Vietnamese ones begin with 0, all others with their calling code. */
export function serverNumber(text: string, callingCode: string): string {
  if (callingCode !== VIETNAM_CODE) return internationalNumber(text, callingCode);
  const digits = nationalPart(text, callingCode);
  return digits.length < 3 ? digits : `0${digits}`;
}

/** Remembered accounts hold the number 0 for Vietnam. */
export const storedCallingCode = (callingCode: string): string | 0 =>
  callingCode === VIETNAM_CODE ? 0 : callingCode;

export function restoredCallingCode(stored: string | number, country: string): string {
  if (stored) return String(stored);
  return country?.toUpperCase() === 'VN' ? VIETNAM_CODE : '';
}
