import { KEY_NAME_HOME_TAB } from '../app/constants/routes';
import { linkOpened } from '../app/lifecycle';
import { RootNavigator } from '../app/navigation/RootNavigator';

let waiting: string | undefined;

const isHomeOpen = () =>
  RootNavigator.navRef()
    ?.getRootState()
    ?.routes.some((route) => route.name === KEY_NAME_HOME_TAB) ?? false;

/** Opens a link from outside: at once, or when the home tabs are there. */
export function openLink(url: string | null) {
  if (!url) return;
  if (isHomeOpen()) linkOpened(url);
  else waiting = url;
}

/** The start has reached the home tabs. */
export function openWaitingLink() {
  const url = waiting;
  waiting = undefined;
  if (url) linkOpened(url);
}
