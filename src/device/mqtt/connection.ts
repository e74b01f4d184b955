import { AppState } from 'react-native';
import { FlagGlobal } from '../../app/flags';
import type { MqttServerEntry } from '../../app/records';
import { settings } from '../../app/settings';
import { appStore, type Thunk, whileHearing } from '../../app/store';
import { mqtt } from '../../platform/mqtt';
import type { MqttConnection } from '../../platform/mqtt/types';
import { getClientID } from './clientId';
import { onMessageReceived } from './router';
import { setOfflineStateAllDevices } from './send';
import { initSocket, setClientID } from './slices';

/** ms before the first new attempt; each further one waits twice as long, up to a minute */
const FIRST_PAUSE = 300;
const LONGEST_PAUSE = 60_000;

let failures = 0;
let retry: ReturnType<typeof setTimeout> | undefined;
let returning: { remove(): void } | undefined;

/** Tries again later, and only while the app is in front: behind, nobody looks at a device. */
function tryAgain() {
  clearTimeout(retry);
  const connect = () => {
    // In the gateway's network none is wanted; leaving it connects anew.
    if (!appStore.getState().tcp.socket) appStore.dispatch(connectSocket('retry', false));
  };
  retry = setTimeout(
    () => {
      if (AppState.currentState !== 'background') return connect();
      returning ??= AppState.addEventListener('change', (state) => {
        if (state !== 'active') return;
        returning?.remove();
        returning = undefined;
        connect();
      });
    },
    Math.min(FIRST_PAUSE * 2 ** failures, LONGEST_PAUSE),
  );
}

// The app speaks to the broker's WebSocket; the port of an entry is the one that devices use.
const addressOf = ({ server }: MqttServerEntry) => `${settings.brokerProtocol}://${server}:8080/ws`;

const ownClientId = (): Thunk<Promise<string>> => async (dispatch, getState) => {
  const known = getState().socket.clientID;
  if (known) return known;
  const made = await getClientID(getState().user);
  dispatch(setClientID(made));
  return made;
};

let isConnecting = false;

/** What follows (subscriptions, one round of questions to the devices) hangs on the action. */
const connected =
  (connection: MqttConnection): Thunk =>
  (dispatch) => {
    failures = 0;
    dispatch(initSocket(connection));
  };

/**
 * Connects to the broker, or confirms the connection that is there. One attempt runs at a time; a broker
 * that fails hands over to the next one of the list. `isFresh` is false for attempts that the app makes by
 * itself: when such a connection is lost too, the devices are shown as offline until one is back.
 */
export const connectSocket =
  (_caller = '', isFresh = true): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (isConnecting) return;
    const { socket } = getState().socket;
    if (socket?.isConnected()) {
      // It may have died while the app was away, without a word.
      socket.check();
      return dispatch(connected(socket));
    }
    const entry = FlagGlobal.listMqttServer[FlagGlobal.indexMqttServerRunning];
    if (!entry) return;

    // In the gateway's network the devices answer without a broker.
    const isLanMode = !!getState().tcp.socket;
    clearTimeout(retry);
    isConnecting = true;
    let connection: MqttConnection | undefined;
    try {
      connection = await mqtt.connect({
        address: addressOf(entry),
        clientId: await dispatch(ownClientId()),
        user: entry.user,
        password: entry.pass,
        onMessage: (message) => whileHearing(() => onMessageReceived(dispatch, getState, message)),
        onClose: (isRequested) => {
          // The end of a connection that was replaced long ago says nothing about the present one.
          if (!connection || getState().socket.socket !== connection) return;
          if ((isRequested || !isFresh) && !isLanMode) dispatch(setOfflineStateAllDevices());
          if (!isRequested) tryAgain();
        },
      });
    } catch {
      // Dealt with below, as a connection that ended at once.
    }
    isConnecting = false;
    if (connection?.isConnected()) return dispatch(connected(connection));
    failures++;
    FlagGlobal.indexMqttServerRunning++;
    if (FlagGlobal.indexMqttServerRunning >= FlagGlobal.listMqttServer.length)
      FlagGlobal.indexMqttServerRunning = 0;
    if (!isLanMode) dispatch(setOfflineStateAllDevices());
    tryAgain();
  };
