import { ownModules } from '../platform/ownModules';
import { vault } from '../platform/vault';
import {
  KEY_DATA_FOR_ANDROID_NATIVE,
  KEY_DATA_LIST_ID_DEVICE_WIDGET_ANDROID,
  KEY_DATA_USER_FOR_ANDROID_NATIVE,
} from './constants/storageKeys';
import { flashMessageShowError } from './flash';
import { isAndroid } from './helpers/phone';
import type { Id } from './records';
import { oneByOne } from './waiting';

// What the widgets on the phone's home screen are given. They open what is sealed with the vault's key, which
// the phone's credential storage keeps for the app and its widgets.

/** Sealing takes a moment: what was given last has to arrive last. */
const inTurn = oneByOne();

/** Android: the preferences that the widgets share with the app. */
export const initSharedPreferences = () =>
  isAndroid
    ? {
        getItem: (key: string) => ownModules.getPreference(KEY_DATA_FOR_ANDROID_NATIVE, key),
        setItem: (key: string, text: string) =>
          ownModules.setPreference(KEY_DATA_FOR_ANDROID_NATIVE, key, text),
      }
    : undefined;

/** Tells the Android widgets who is signed in, as JSON text; an empty text stands for nobody. */
export const saveUserForAndroid = (text: string): Promise<void> =>
  inTurn(async () => {
    const preferences = initSharedPreferences();
    preferences?.setItem(KEY_DATA_USER_FOR_ANDROID_NATIVE, text && (await vault.seal(text)));
  }).catch(() => {});

/** Opens what the widgets were given, also what an earlier version of the app has left there open. */
const opened = (text: string) => vault.open(text).catch(() => text);

/** Gives the user that the widgets know. */
export async function getUserSaveAndroidOld(onUser: (text: string | null) => void) {
  const preferences = initSharedPreferences();
  const text = await preferences?.getItem(KEY_DATA_USER_FOR_ANDROID_NATIVE).catch(() => null);
  onUser(text ? await opened(text) : null);
}

/** The devices that the Android widget switches. */
export const saveListIdDeviceWidget = (ids: readonly Id[]): Promise<void> =>
  inTurn(async () => {
    const text = await vault.seal(JSON.stringify(ids));
    initSharedPreferences()?.setItem(KEY_DATA_LIST_ID_DEVICE_WIDGET_ANDROID, text);
  }).catch(flashMessageShowError);

/** Gives these devices; on iOS, which has no such widget, it never answers. */
export async function getListIdDeviceWidget(onIds: (ids: Id[]) => void) {
  const preferences = initSharedPreferences();
  if (!preferences) return;
  const text = await preferences.getItem(KEY_DATA_LIST_ID_DEVICE_WIDGET_ANDROID).catch(() => null);
  let ids: unknown;
  try {
    ids = JSON.parse(text ? await opened(text) : '[]');
  } catch {
    ids = [];
  }
  onIds(Array.isArray(ids) ? ids : []);
}

/** Puts a text where the iOS widget reads it. */
export const saveToAppGroup = (key: string, text: string): Promise<void> =>
  ownModules.saveToAppGroup(key, text).catch(() => {});

/** Lets the widgets act for a user in a house, as long as `isCurrent` says that he still is there. */
export const saveTokenForWidgets = (token: string, houseId: Id, isCurrent: () => boolean) =>
  inTurn(async () => {
    const sealed = await vault.seal(token);
    if (!isCurrent()) return;
    ownModules.setWidgetToken(sealed);
    await Promise.all([
      saveToAppGroup('home_id', String(houseId)),
      saveToAppGroup('token_id', sealed),
    ]);
    ownModules.reloadWidget();
  });

/** The scenes that the Android widget shows; none of those that another account has chosen. */
export async function getWidgetScenes(token: string): Promise<{ id: Id }[]> {
  try {
    const saved = await ownModules.getWidgetList();
    if (!saved || (await vault.open(saved.token)) !== token) return [];
    const scenes = JSON.parse(await opened(saved.list));
    return Array.isArray(scenes) ? scenes : [];
  } catch {
    return [];
  }
}

/** Their commands would switch the house for whoever reads them. */
export const setWidgetScenes = async (token: string, scenes: readonly { id: Id }[]) =>
  ownModules.setWidgetList(await vault.seal(token), await vault.seal(JSON.stringify(scenes)));
