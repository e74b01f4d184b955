import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Id } from '../../app/records';
import { put, slice } from '../../app/slice';
import type { Effect, Thunk } from '../../app/store';
import type { UdpSocket } from '../../platform/udp/types';
import type { Frame } from '../family';
import type { TcpConfig } from './transport';

// The connection to a gateway in the house.

export const STATE_CONNECT_TCP_NONE = 0;
export const STATE_CONNECT_TCP_BEGIN = 1;
export const STATE_CONNECT_TCP_DONE = 2;

interface TcpState {
  /** The open connection. While it is there the app is in LAN mode. */
  socket: TcpConfig | null;
  /** the gateway's IP address */
  address: string;
  netkey: string | null;
  appkey: string | null;
  /** how far a connection attempt has come (`STATE_CONNECT_TCP_*`) */
  state: number;
  /** listens for the gateway's announcement */
  udpScan: UdpSocket | null;
}

const noConnection: TcpState = {
  socket: null,
  address: '',
  netkey: null,
  appkey: null,
  state: STATE_CONNECT_TCP_NONE,
  udpScan: null,
};

export const tcpReducer = slice<TcpState>(noConnection, {
  CONNECT_TCP_COMPLETE: (state, { socket, address, netkey, appkey }) => ({
    ...state,
    socket,
    address,
    netkey,
    appkey,
  }),
  STATE_CONNECT_TCP: put('state', 'state'),
  SET_UDP_SCAN: put('udpScan', 'udpScan'),
  DISCONNECT_TCP: () => noConnection,
  RESET_HOUSE: () => noConnection,
});

export const connectSuccess = (
  socket: TcpConfig,
  address: string,
  netkey: string,
  appkey: string,
) => ({ type: 'CONNECT_TCP_COMPLETE', socket, address, netkey, appkey });
export const setStateConnectingTcp = (state: number) => ({ type: 'STATE_CONNECT_TCP', state });
export const setUdpScan = (udpScan: UdpSocket) => ({ type: 'SET_UDP_SCAN', udpScan });
/** Leaves LAN mode: the connection and the scan are closed. */
export const disconnectTcpSuccess = () => ({ type: 'DISCONNECT_TCP' });

// Held apart from the slice, which a sign-out may have emptied already.
let openClient: TcpConfig | null = null;
let openScan: UdpSocket | null = null;
let openIn: Id | undefined;

export const lanEffects: Record<string, Effect> = {
  CONNECT_TCP_COMPLETE: ({ socket }, _dispatch, getState) => {
    openClient = socket;
    openIn = getState().house.house?.id;
  },
  SET_UDP_SCAN: ({ udpScan }) => {
    if (openScan !== udpScan) openScan?.close();
    openScan = udpScan;
  },
  DISCONNECT_TCP: () => {
    openClient?.stop();
    openScan?.close();
    openClient = null;
    openScan = null;
  },
  // The gateway of one house reaches no device of another.
  SET_DATA_HOUSE: ({ house }, dispatch) => {
    if (openClient && house && !equalVal(house.id, openIn)) dispatch(disconnectTcpSuccess());
  },
};

// A device joining a gateway's network.

export const STEP_1_SEND_INFO = 1;
export const STEP_2_SAVE_SEVER = 2;
export const STEP_3_SAVE_OKE = 3;

export interface GatewayProcessState {
  /** 0 while no set-up runs on this phone, then a `STEP_*` */
  stepConfigChild: number;
  /** the records that the server made for the new device */
  devices: DeviceRecord[];
  /** the frame that the device was sent, with its device id and its new address */
  dataConfig: Frame | null;
  error: string;
  /** how many devices behind a gateway ask to be set up */
  numberDevicesPendingConfig: number;
  codeError: string | null;
}

const noSetup: GatewayProcessState = {
  stepConfigChild: 0,
  devices: [],
  dataConfig: null,
  error: '',
  numberDevicesPendingConfig: 0,
  codeError: null,
};

export const GatewayReducer = slice<GatewayProcessState>(noSetup, {
  SET_STEP_CONFIG_GATEWAY_CHILD: put('stepConfigChild', 'step'),
  SET_ERROR_CONFIG_GATEWAY_CHILD: (state, { error, codeError }) => ({
    ...state,
    error,
    codeError: codeError || null,
  }),
  SET_STATE_DEVICES_GATEWAY_CHILD: put('devices', 'devices'),
  SET_DATA_CONFIG_GATEWAY_CHILD: put('dataConfig', 'dataConfig'),
  SET_NUMBER_DEVICES_VORN_PENDING_CONFIG: put(
    'numberDevicesPendingConfig',
    'numberDevicesPendingConfig',
  ),
  RESET_GATEWAY_REDUCER: () => noSetup,
});

export const setStepConfigDeviceChild = (step: number | false = false) => ({
  type: 'SET_STEP_CONFIG_GATEWAY_CHILD',
  step: step || 0,
});
export const setErrorGatewayConfig = (error: string, codeError?: string) => ({
  type: 'SET_ERROR_CONFIG_GATEWAY_CHILD',
  error,
  codeError,
});
export const setDevicesConfigDeviceChild = (devices: DeviceRecord[]) => ({
  type: 'SET_STATE_DEVICES_GATEWAY_CHILD',
  devices,
});
export const setDataGatewayConfig = (dataConfig: Frame) => ({
  type: 'SET_DATA_CONFIG_GATEWAY_CHILD',
  dataConfig,
});
export const setNumberDevicesVornPendingConfig = (numberDevicesPendingConfig: number) => ({
  type: 'SET_NUMBER_DEVICES_VORN_PENDING_CONFIG',
  numberDevicesPendingConfig,
});
export const resetGatewayReducer = () => ({ type: 'RESET_GATEWAY_REDUCER' });

// Gateway switches that wait for their registration.

export const KEY_STATE_REGISTER_DONE = 'done';
export const KEY_STATE_REGISTER_EXITS = 'exists';
export const KEY_STATE_REGISTER_ERROR = 'error';
type RegisterState =
  | typeof KEY_STATE_REGISTER_DONE
  | typeof KEY_STATE_REGISTER_EXITS
  | typeof KEY_STATE_REGISTER_ERROR;

interface RegisterDeviceChildLanState {
  data: { device_id: string; isRegisterDone: RegisterState | false; [member: string]: unknown }[];
  isListener: boolean;
  /** the line of switches that is being registered */
  type: string;
}

const noRegistration: RegisterDeviceChildLanState = {
  data: [],
  isListener: false,
  type: 'lan_switch_luxury',
};

export const RegisterDeviceChildLanReducer = slice<RegisterDeviceChildLanState>(noRegistration, {
  SET_LIST_DEVICE_DEVICE_LAN: (state, { data }) => ({ ...state, data: [...data] }),
  SET_IS_LISTENER_AND_REGISTER_DEVICE: put('isListener', 'state'),
  UPDATE_STATE_TYPE_DEVICE_REGISTER: put('type', 'state'),
  RESET_LIST_DEVICE_DEVICE_LAN: (state) => ({ ...state, data: [] }),
});

export const setRegisterDeviceLanByAdmin = (state: boolean) => ({
  type: 'SET_IS_LISTENER_AND_REGISTER_DEVICE',
  state,
});
export const setChangerTypeRegisterDevice = (state: string) => ({
  type: 'UPDATE_STATE_TYPE_DEVICE_REGISTER',
  state,
});
export const resetListRegisterDeviceLan = () => ({ type: 'RESET_LIST_DEVICE_DEVICE_LAN' });

export const updateStateDeviceRegister =
  (deviceId: string, isRegisterDone: RegisterState = KEY_STATE_REGISTER_DONE): Thunk =>
  (dispatch, getState) => {
    const data = getState().regiSterDeviceChildLanReducer.data.map((entry) =>
      entry.device_id === deviceId ? { ...entry, isRegisterDone } : entry,
    );
    dispatch({ type: 'SET_LIST_DEVICE_DEVICE_LAN', data });
  };

declare module '../../app/store' {
  interface RootState {
    tcp: TcpState;
    gatewayProcess: GatewayProcessState;
    regiSterDeviceChildLanReducer: RegisterDeviceChildLanState;
  }
}
