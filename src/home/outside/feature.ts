import { isSessionKept, renewUser } from '../../account/session';
import { TYPE_WIDGET } from '../../app/constants/picker';
import {
  KEY_NAME_COLLECTION_WIDGET_SCREEN,
  KEY_NAME_SELECT_DEVICE,
} from '../../app/constants/routes';
import { KEY_DATA_USER } from '../../app/constants/storageKeys';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { RoutesOf } from '../../app/navigation/routes';
import {
  getListIdDeviceWidget,
  getUserSaveAndroidOld,
  saveTokenForWidgets,
  saveUserForAndroid,
} from '../../app/phoneWidgets';
import type { UserRecord } from '../../app/records';
import { currentHouse, currentUser } from '../../app/session';
import { RESET_USER } from '../../app/slice';
import { getText } from '../../app/storage';
import { isUserDemo } from '../../device/rights';
import type { Feature } from '../../feature';
import { CollectionWidgetScreen } from './CollectionWidgetScreen';

/** Keeps somebody signed in whom only the widgets know, from an earlier version of the app. */
async function restoreUserOfWidgets() {
  if (await getText(KEY_DATA_USER)) return;
  await getUserSaveAndroidOld((text) => {
    const user: UserRecord | null = JSON.parse(text ?? 'null');
    if (user?.token_id && user.id && !isUserDemo(user)) renewUser(user);
  });
}

function tellWidgets() {
  const user = currentUser();
  const house = currentHouse();
  if (!user || !house) return;
  const isCurrent = () => currentUser()?.token_id === user.token_id;
  return saveTokenForWidgets(user.token_id, house.id, isCurrent);
}

/** A widget has opened the app to be set up: by a link, or by the name of the screen that it wants. */
function openFromWidget(wish: string) {
  if (wish.includes('WidgetCollectionSelect'))
    RootNavigator.navigate(KEY_NAME_COLLECTION_WIDGET_SCREEN);
  if (wish === KEY_NAME_SELECT_DEVICE && currentUser())
    getListIdDeviceWidget((deviceWidget) =>
      RootNavigator.navigate(KEY_NAME_SELECT_DEVICE, { TYPE: TYPE_WIDGET, deviceWidget }),
    );
}

const screens = {
  [KEY_NAME_COLLECTION_WIDGET_SCREEN]: { component: () => CollectionWidgetScreen },
};

declare module '../../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

/** What the app shows outside of itself: widgets on the phone's home screen. */
export const outside = {
  screens,
  effects: {
    // The next start would take him from there.
    INIT_USER: ({ dataUser }) =>
      void saveUserForAndroid(
        dataUser?.token_id && isSessionKept() ? JSON.stringify(dataUser) : '',
      ),
    [RESET_USER]: () => void saveUserForAndroid(''),
  },
  restore: restoreUserOfWidgets,
  onHouseLoad: tellWidgets,
  onLink: openFromWidget,
} satisfies Feature;
