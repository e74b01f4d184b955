import { Linking } from 'react-native';

// Addresses and numbers come from the server or from other people: only what is named here leaves the app.

const SCHEMES = new Set(['http:', 'https:', 'market:', 'itms-apps:']);

/** Opens a web page or a page of the app store outside the app; any other address does nothing. */
export async function openExternalLink(address: string | null | undefined): Promise<void> {
  const scheme = /^\s*([a-z][a-z\d+.-]*:)/i.exec(address ?? '')?.[1]?.toLowerCase();
  if (scheme && SCHEMES.has(scheme)) await Linking.openURL((address ?? '').trim()).catch(() => {});
}

/** Opens the phone's dialler with the number. Codes with "*" and "#" would set the phone itself. */
export async function dial(phone: string | number): Promise<void> {
  const number = String(phone)
    .replace(/[^\d+]/g, '')
    .replace(/(?!^)\+/g, '');
  if (number) await Linking.openURL(`tel:${number}`).catch(() => {});
}
