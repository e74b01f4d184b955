import { KEY_NAME_HOME_TAB, KEY_NAME_VIZO_CONFIG } from '../app/constants/routes';
import { FlagGlobal } from '../app/flags';
import { flashMessageShowError } from '../app/flash';
import { linkOpened } from '../app/lifecycle';
import { RootNavigator } from '../app/navigation/RootNavigator';
import { translate } from '../app/texts/translate';
import { hasCameraSdk } from '../device/cameraInfo';

let waiting: (() => void) | undefined;

const isHomeOpen = () =>
  RootNavigator.navRef()
    ?.getRootState()
    ?.routes.some((route) => route.name === KEY_NAME_HOME_TAB) ?? false;

/**
 * Opens what somebody wants to see from outside the app: at once, or when the start or the sign-in has reached
 * the home tabs. Of several wishes the last one counts.
 */
export function whenHome(open: () => void) {
  if (isHomeOpen()) open();
  else waiting = open;
}

/** The home tabs are there. */
export function openWaiting() {
  const open = waiting;
  waiting = undefined;
  open?.();
}

/** A link from outside, or the name of a screen with which a widget has started the app. */
export function openLink(url: string | null) {
  if (url) whenHome(() => linkOpened(url));
}

/** A camera's own page leads to its set-up: ".../configVizo/<serial>&<type>". It takes a connection. */
export function openCameraLink(url: string) {
  const [, id, devType] = /\/configVizo\/(?:.*\/)?(\w+)&(\w+)$/.exec(url) ?? [];
  if (!id || !devType || !FlagGlobal.netInfo?.isConnected) return;
  if (hasCameraSdk()) RootNavigator.navigate(KEY_NAME_VIZO_CONFIG, { deepLink: { devType, id } });
  else flashMessageShowError(translate('camera.notSupportX86'));
}
