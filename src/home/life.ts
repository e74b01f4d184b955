import { useEffect, useRef } from 'react';
import { AppState } from 'react-native';
import { forgetOldPushAddress } from '../account/pushAddress';
import { subscribeTopicNotify } from '../account/pushTopics';
import { updateProfile } from '../account/requests';
import { logout } from '../account/signOut';
import { initUser } from '../account/slices/user';
import { KEY_NAME_LOGIN } from '../app/constants/routes';
import { KEY_DATA_SHOW_CALENDAR, TOKEN_FIREBASE_USER } from '../app/constants/storageKeys';
import { FlagGlobal } from '../app/flags';
import { ToastJS } from '../app/flash';
import { checkSession, homeOpened, homeRefreshed } from '../app/lifecycle';
import { RootNavigator } from '../app/navigation/RootNavigator';
import type { Id, UserRecord } from '../app/records';
import { currentUser } from '../app/session';
import { setIsLoadApiMerger, setShowCalendar } from '../app/slices/setting';
import { initDataSovelan } from '../app/start';
import { getLocalStorage, getText, setText } from '../app/storage';
import { appStore, useAppSelector } from '../app/store';
import { translate } from '../app/texts/translate';
import { fetchListRoom } from '../device/loading';
import { connectSocket } from '../device/mqtt/connection';
import { network } from '../platform/network';
import { push } from '../platform/push';
import { isKnown } from './slices/weather';
import { getWeather } from './weather';

// The home screen is there as long as somebody is signed in: it keeps the app connected and up to date.

const { dispatch, getState } = appStore;

/** Signs out when the server no longer knows the session. */
export const checkLogin = () =>
  void checkSession(() =>
    logout(undefined, undefined, () => {
      ToastJS.show(translate('tokenSessionTimeOut'));
      dispatch(initUser({ logout: false }));
    }),
  );

/** In the gateway's network the devices answer without a broker. */
function connect(caller: string) {
  if (!getState().tcp.socket) dispatch(connectSocket(caller));
}

/** ms for which the server gets to know a new session */
const AFTER_LOGIN = 1000;

/** Brings everything up to date: houses, rooms, devices and their states. */
export function refreshHome() {
  dispatch(setIsLoadApiMerger(true));
  FlagGlobal.firstOpenApp = false;
  connect('refreshHome');
  setTimeout(() => dispatch(fetchListRoom('home')), FlagGlobal.justLoggedIn ? AFTER_LOGIN : 0);
  FlagGlobal.justLoggedIn = false;
  // The attempt that runs has chosen its broker; the next one begins with the first.
  FlagGlobal.indexMqttServerRunning = 0;
  homeRefreshed();
}

/** whose notices this phone gets */
let notified: Id | undefined;

/** Lets the server reach this phone with its messages. What fails is tried again on the next occasion. */
async function registerForPush(user: UserRecord) {
  const { token_id } = user;
  await forgetOldPushAddress();
  if (notified !== user.id) subscribeTopicNotify(user);
  notified = user.id;
  if (await getText(TOKEN_FIREBASE_USER)) return;
  const token = await push.getToken();
  if (currentUser()?.token_id !== token_id) return;
  await updateProfile({ token_fb: token }, token_id);
  await setText(TOKEN_FIREBASE_USER, token);
}

async function restoreCalendar() {
  const saved = await getLocalStorage<{ show?: boolean }>(KEY_DATA_SHOW_CALENDAR);
  if (saved) dispatch(setShowCalendar(!!saved.show));
}

const tryPush = () => {
  const user = currentUser();
  if (user) registerForPush(user).catch(() => {});
};

/** Others may have changed the house, its devices and notices while the app was out of sight. */
function loadAnew() {
  // Without a network the house is loaded when there is one.
  if (!currentUser() || FlagGlobal.netInfo?.isConnected === false) return;
  dispatch(fetchListRoom('return'));
  dispatch(setIsLoadApiMerger(true));
  tryPush();
}

function followApp() {
  let last = AppState.currentState;
  // A question of the phone itself only covers the app for a moment.
  let wasAway = false;
  return AppState.addEventListener('change', (state) => {
    if (state === 'background') wasAway = true;
    if (state === 'active' && last !== 'active') {
      const route = RootNavigator.navRef()?.getCurrentRoute() as { name: string } | undefined;
      if (route?.name !== KEY_NAME_LOGIN) checkLogin();
      FlagGlobal.firstOpenApp = false;
      // Days may have passed. Who has not told where he is, is asked at the next start only.
      const user = currentUser();
      if (user && isKnown(getState().weather)) getWeather(dispatch, user);
      if (wasAway) loadAnew();
      wasAway = false;
    }
    last = state;
    // A connection that holds is confirmed on return only: all devices are asked then.
    if (state === 'active' || !getState().socket.socket?.isConnected()) connect('app state');
  });
}

/** The start data of the house on screen could not be loaded, as after a start without a network. */
let isStartDataMissing = false;

function followNetwork() {
  let wasOffline = false;
  return network.onChange((state) => {
    FlagGlobal.netInfo = state;
    // A Wi-Fi can be there long before its internet is.
    const isOffline = state.isConnected === false || state.isInternetReachable === false;
    if (wasOffline && !isOffline) {
      dispatch(fetchListRoom('home'));
      if (isStartDataMissing) dispatch(setIsLoadApiMerger(true));
      tryPush();
    }
    wasOffline = isOffline;
  });
}

/** Runs while the home screen is mounted: from the sign-in, or the start, to the sign-out. */
export function useHomeLife() {
  useEffect(() => {
    const user = currentUser();
    if (!user) return;
    notified = undefined;
    // The screen has just been drawn: taps come first.
    const opening = setTimeout(() => {
      dispatch(fetchListRoom('home'));
      tryPush();
      restoreCalendar();
      getWeather(dispatch, user);
      homeOpened(user);
      checkLogin();
    });
    const ofApp = followApp();
    const endNetwork = followNetwork();
    return () => {
      clearTimeout(opening);
      ofApp.remove();
      endNetwork();
    };
  }, []);
}

/**
 * Asks for the start data of each house that comes on screen, and anew when somebody wishes it. Who has no house
 * yet is asked about by an empty id: one may have been shared with him.
 */
export function useStartData() {
  const houseId = useAppSelector(
    ({ house: { house, allHouse } }) => house?.id ?? (allHouse ? '' : undefined),
  );
  const isDue = useAppSelector((state) => state.setting.isLoadApiMerger);
  const asked = useRef<Id>(undefined);
  useEffect(() => {
    const user = currentUser();
    if (!user || houseId === undefined || (!isDue && asked.current === houseId)) return;
    asked.current = houseId;
    dispatch(setIsLoadApiMerger(false));
    isStartDataMissing = false;
    initDataSovelan(user.token_id, houseId, () => {
      isStartDataMissing = true;
      checkLogin();
    });
  }, [houseId, isDue]);
}
