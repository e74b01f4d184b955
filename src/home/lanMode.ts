import { flashMessageShowWarning } from '../app/flash';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { connectTcpByNetAppKey } from '../device/lan/lanMode';
import {
  disconnectTcpSuccess,
  STATE_CONNECT_TCP_BEGIN,
  setStateConnectingTcp,
} from '../device/lan/slices';

const { dispatch, getState } = appStore;

/** Enters or leaves LAN mode. */
export function onConnectLan() {
  if (getState().tcp.socket) {
    flashMessageShowWarning(translate('gateway.tcpDisconnected'));
    dispatch(disconnectTcpSuccess());
  } else {
    dispatch(setStateConnectingTcp(STATE_CONNECT_TCP_BEGIN));
    dispatch(connectTcpByNetAppKey());
  }
}

/** The same for a button, which may be pressed again while the gateway is looked for. */
export function pressLan() {
  if (getState().tcp.state === STATE_CONNECT_TCP_BEGIN)
    flashMessageShowWarning(translate('connectingDeviceGetData'));
  else onConnectLan();
}
