import { Linking } from 'react-native';

/** Addresses come from the server, from scanned codes and from web pages: nothing else is ever opened. */
const ALLOWED = /^(https?|mailto|tel|sms|geo|market|itms-apps|sovelan):/i;

/** Opens an address in the browser or in the app that it belongs to. Tells whether that was possible. */
export async function openAddress(address: string): Promise<boolean> {
  if (!ALLOWED.test(address)) return false;
  return Linking.openURL(address).then(
    () => true,
    () => false,
  );
}
