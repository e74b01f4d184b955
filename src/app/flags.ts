import type { NetworkState } from '../platform/network/types';
import type { DeviceRecord, GatewayMeta, Id, MqttServerEntry } from './records';
import { settings } from './settings';

/**
 * State of the running process that is not screen state: set by one feature, read by another, never saved,
 * and without notice of a change.
 */

export class FlagBaseUrl {
  /** the API addresses, main first */
  static list = [...settings.apiAddresses];
  static index = 0;
  static setIndex(index: number) {
    FlagBaseUrl.index = index;
  }
}

type Callback = (...args: unknown[]) => unknown;

/** A spoken command that its device has not confirmed yet. */
export interface AssistantPendingItem {
  id: Id;
  /** the device's name */
  text: string;
  action: 'on' | 'off' | 'open' | 'close';
  /** what confirms it: "on" or "off", or how far a blind is open, in percent */
  state: 'on' | 'off' | 0 | 100;
  /** ms since the epoch; whoever switches the device later has nothing to do with the command */
  until: number;
}

export class FlagGlobal {
  // connections and tokens
  static netInfo: NetworkState | null | undefined = {
    type: 'unknown',
    isConnected: false,
    isInternetReachable: false,
    details: null,
  };
  /** the broker that new devices are told to use */
  static mqttServer: MqttServerEntry | undefined;
  /** the brokers that the app tries in turn */
  static listMqttServer: MqttServerEntry[] = [];
  static indexMqttServerRunning = 0;
  /** token of the chat and the store */
  static bearerToken: string | null = null;

  // start-up, house and device list
  static firstOpenApp = false;
  static justLoggedIn = false;
  /** a state round collects replies: handlers change records in place and the round dispatches them */
  static isWaitAllResponse = false;
  static listGatewayV2: Record<string, DeviceRecord> | DeviceRecord[] = [];
  static isX86Device = false;
  static isSamsung = false;
  static checkDataOpenLink = {
    dataHome: false,
    dataCoin: false,
    dataAddress: false,
    dataCart: false,
  };
  static onClickFormNotify = false;

  // gateways, set-up and Bluetooth
  static gatewayRestore: DeviceRecord | null = null;
  static deviceGatewayConfig: (DeviceRecord & Partial<GatewayMeta>) | null = null;
  static onLoadMdns: (() => void) | null = null;
  static isDebugPreferBleServiceUuidErrorInConfigErrorScreen = true;

  // device screens and their dialogs
  static isChangePswDoor = false;
  static isShowModalSuggest = false;
  static deviceATMTemp: DeviceRecord | null = null;
  static isShowModalSuggestDoor = false;
  static deviceDoorTemp: DeviceRecord | null = null;
  static isSaveCalib = false;
  /** by root id of an electric meter */
  static isSaveCalibNew: Record<string, boolean> = {};

  // alarms, automations and the assistant
  /** spoken commands that their devices have not confirmed yet */
  static assistantList: AssistantPendingItem[] = [];
}

/** Bluetooth session of a smart lock. */
export class FlagGlobalSlock {
  static slockDevicePeripheral: { id: string } | null = null;
  static slockTryDeviceFunction: Callback = () => null;
  static device: DeviceRecord | null = null;
  static cmdLatest = '';
}

/** Set-up of LED drivers over Bluetooth. */
export class FlagGlobalDriverLed {
  static isRunningConfig = false;
}

/** Sensors that work without the hub. */
export class FlagGlobalSensorWithoutHS {
  static deviceSensorWithOutHSConfig = false;
}

/** Forgets the devices, keys and tokens of a user who has signed out. */
export function forgetFlagsOfUser() {
  Object.assign(FlagGlobal, {
    bearerToken: null,
    listGatewayV2: [],
    gatewayRestore: null,
    deviceGatewayConfig: null,
    deviceATMTemp: null,
    deviceDoorTemp: null,
    isSaveCalibNew: {},
    assistantList: [],
  } satisfies Partial<typeof FlagGlobal>);
  FlagGlobalDriverLed.isRunningConfig = false;
  Object.assign(FlagGlobalSlock, {
    device: null,
    slockDevicePeripheral: null,
    slockTryDeviceFunction: () => null,
    cmdLatest: '',
  } satisfies Partial<typeof FlagGlobalSlock>);
}
