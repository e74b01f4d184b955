import { KEY_NAME_GATE_ROUTER_SETTING_SETTING } from '../../app/constants/routes';
import { openRoutes } from '../../app/navigation/pages';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { doAppActive, doAppBackground } from '../../device/helpers/doors';
import { kindOf } from '../../device/kinds';
import { getDeviceById } from '../../device/lookup';
import { hasPattern } from '../../device/patternLock';
import { isPhonePageOpen } from '../../platform/phonePages';

/** ms; for choosing a picture or contact, or for responding to a permission dialog */
const CHOICE_TIME = 120_000;

/** The lowest screen behind a pattern lock that was open when the app went to the background. */
let locked: { key: string; device: DeviceRecord; staysOpenUntil: number } | undefined;

/** Call this when the app goes to the background. */
export function rememberLockedScreen() {
  locked = undefined;
  for (const { key, name, params } of openRoutes()) {
    const device = getDeviceById((params as { deviceId?: string } | undefined)?.deviceId);
    if (!device || !hasPattern(device)) continue;
    const screens = [kindOf(device.root_type)?.patternScreen, KEY_NAME_GATE_ROUTER_SETTING_SETTING];
    if (!(screens as string[]).includes(name)) continue;
    locked = { key, device, staysOpenUntil: isPhonePageOpen() ? Date.now() + CHOICE_TIME : 0 };
    break;
  }
  void doAppBackground();
}

/**
 * Call this when the app returns from the background. Closes the screens of doors and gates that are protected by a
 * pattern, and all screens above them, because someone else may be using the phone.
 */
export async function lockOnReturn() {
  const routes = openRoutes();
  const lowest = routes.findIndex(({ key }) => key === locked?.key);
  if (!locked || lowest < 0 || Date.now() < locked.staysOpenUntil) return;
  await doAppActive({ id: currentUser()?.id ?? '' }, locked.device, routes.length - lowest);
}
