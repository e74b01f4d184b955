import { ownModules } from '../platform/ownModules';
import { toDate } from './helpers/dates';
import { isIos } from './helpers/phone';
import type { RootState } from './store';

const DEFAULT_ICON = 'Default';

/** Changes the launcher icon to one of its variants; without a name the first icon returns. */
export const changeIcon = (name?: string) => ownModules.changeIcon(name);
export const getIcon = () => ownModules.getIcon();
export const resetIcon = () => changeIcon();

/**
 * Lets the app wear the icon of the season whose time it is, else its everyday icon. While the server names
 * no season the icon stays as it is.
 */
export async function followSeason(seasons: RootState['initAppData']) {
  const now = Date.now();
  const windows = [
    { icon: 'tet', window: seasons?.tet },
    { icon: 'Noel01', window: seasons?.noel },
  ].filter(({ window }) => window?.timeStart && window.timeEnd);
  if (!windows.length) return;

  const season = windows.find(
    ({ window }) =>
      window && toDate(window.timeStart).getTime() < now && now < toDate(window.timeEnd).getTime(),
  );
  const wanted = season?.icon ?? DEFAULT_ICON;
  try {
    if (((await getIcon()) || DEFAULT_ICON) === wanted) return;
    await (isIos && wanted === DEFAULT_ICON ? resetIcon() : changeIcon(wanted));
  } catch {
    // A build with one icon keeps it.
  }
}
