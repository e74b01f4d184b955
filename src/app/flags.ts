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

/** What the app needs of a connected MQTT client. */
export interface ConnectedClient {
  isConnected(): boolean;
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
  static isMqttServerRunning = true;
  static MqttServerRunning: ConnectedClient | null = null;
  static isConnectingMqtt = false;
  /** token of the chat and the store */
  static bearerToken: string | null = null;
  /** session of the camera vendor's cloud */
  static tokenXm: string | null = null;

  // start-up, house and device list
  static firstOpenApp = false;
  static justLoggedIn = false;
  static isChangeHouse = false;
  static isLoadingDevice = false;
  /** a state round collects replies: handlers change records in place and the round dispatches them */
  static isWaitAllResponse = false;
  static listGatewayV2: Record<string, DeviceRecord> | DeviceRecord[] = [];
  static listRada: DeviceRecord[] = [];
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
  static lastedCmdGateway: Record<string, Record<string, unknown> & { time: number }> = {};
  static gatewayRestore: DeviceRecord | null = null;
  static deviceGatewayConfig: (DeviceRecord & Partial<GatewayMeta>) | null = null;
  static udpConfigGateway: { close(): void } | null = null;
  static onLoadMdns: (() => void) | null = null;
  static isRunningTrySaveConfigAP = false;
  static isReceivedDataSim = true;
  static timeoutIdLanDeviceWaitConfig: ReturnType<typeof setTimeout>[] = [];
  static isLoadingScanBle = false;
  static isDebugPreferBleServiceUuidErrorInConfigErrorScreen = true;

  // device screens and their dialogs
  static routerDevice: DeviceRecord | null = null;
  static nameDeviceSearch: string | undefined;
  static isCalibKestiRtc = false;
  static isChangePswDoor = false;
  static slockDevice: DeviceRecord | null = null;
  static isShowModalSuggest = false;
  static deviceATMTemp: DeviceRecord | null = null;
  static isShowModalSuggestDoor = false;
  static deviceDoorTemp: DeviceRecord | null = null;
  static isSaveCalib = false;
  /** by root id of an electric meter */
  static isSaveCalibNew: Record<string, boolean> = {};
  static deviceCalibUpdating: DeviceRecord | false = false;
  static deviceCalibUpdatingNew: Record<string, boolean> = {};
  static bluetoothUpdate: unknown;
  static bluetoothGetInfoDevice: unknown;
  static connectPeripheralGlobal: { id: string } | undefined;

  // alarms, automations and the assistant
  static isShowFlashMessage = true;
  static isUpdateAlarmMessage = false;
  static isChangeStateFlashMessageAlarmLan = false;
  static isChangeStateFlashMessageCollection = false;
  static currentAlarmLanId: string | number | null = null;
  /** spoken commands that their devices have not confirmed yet */
  static assistantList: AssistantPendingItem[] = [];
}

/** Bluetooth session of a smart lock. */
export class FlagGlobalSlock {
  static bluetoothHandlerControl: unknown = null;
  static slockDevicePeripheral: { id: string } | null = null;
  static slockScanDeviceFunction: Callback = () => null;
  static slockTryDeviceFunction: Callback = () => null;
  static cmd100Lasted = '';
  static device: DeviceRecord | null = null;
  static cmdLatest = '';
}

export interface PeripheralLike {
  id: string;
  name?: string;
}
export interface DriverConfig {
  id: string;
  peripheral?: PeripheralLike;
  isConnected?: boolean;
  isConfigured?: boolean;
  [member: string]: unknown;
}

/** Set-up of LED drivers over Bluetooth. */
export class FlagGlobalDriverLed {
  static configData: DriverConfig[] = [];
  static deviceRootLed: DeviceRecord | null = null;
  /** Wi-Fi name and password for the drivers; in memory only */
  static ssid: string | null = null;
  static ssidPass: string | null = null;
  static listIndexNet: { netKey: string; indexes: number[] }[] = [];
  static listPeripheralFail: { id: string; name?: string; peripheral: PeripheralLike }[] = [];
  static isRunningConfig = false;
  static deviceCurrent: PeripheralLike | null = null;
  static netKey: string | null = null;
  static uuid: string | null = null;
  static room_id: string | number | null = null;
  static isRetrying = false;
  static connectionTimeoutId: ReturnType<typeof setTimeout> | undefined;

  static setConfigData(list: DriverConfig[]) {
    FlagGlobalDriverLed.configData = list;
    return list;
  }
  static updateDeviceInConfigData(id: string, patch: Partial<DriverConfig>) {
    return FlagGlobalDriverLed.setConfigData(
      FlagGlobalDriverLed.configData.map((entry) =>
        entry.id === id ? { ...entry, ...patch } : entry,
      ),
    );
  }
  static addDeviceToConfigData(entry: DriverConfig) {
    return FlagGlobalDriverLed.configData.some((known) => known.id === entry.id)
      ? FlagGlobalDriverLed.updateDeviceInConfigData(entry.id, entry)
      : FlagGlobalDriverLed.setConfigData([...FlagGlobalDriverLed.configData, entry]);
  }
  static removeDeviceFromConfigData(id: string) {
    return FlagGlobalDriverLed.setConfigData(
      FlagGlobalDriverLed.configData.filter((entry) => entry.id !== id),
    );
  }
  static addPeripheralFail(peripheral: Partial<PeripheralLike>) {
    const { id, name } = peripheral;
    if (!id || FlagGlobalDriverLed.listPeripheralFail.some((known) => known.id === id)) return;
    FlagGlobalDriverLed.listPeripheralFail.push({ id, name, peripheral: { ...peripheral, id } });
  }
  static clearConfigData() {
    FlagGlobalDriverLed.configData = [];
    FlagGlobalDriverLed.listIndexNet = [];
    FlagGlobalDriverLed.listPeripheralFail = [];
    FlagGlobalDriverLed.deviceRootLed = null;
    FlagGlobalDriverLed.netKey = null;
    FlagGlobalDriverLed.deviceCurrent = null;
    FlagGlobalDriverLed.ssid = null;
    FlagGlobalDriverLed.ssidPass = null;
    FlagGlobalDriverLed.room_id = null;
    FlagGlobalDriverLed.isRunningConfig = false;
  }
}

export class FlagGlobalBluetoothMesh {
  static connectPeripheralGlobal: PeripheralLike | null = null;
  static link = '';
}

/** Sensors that work without the hub. */
export class FlagGlobalSensorWithoutHS {
  static deviceSensorWithOutHSConfig = false;
  static isSendCmd35 = false;
  static isClickShowModal = false;
  static isClickThreshold = false;
  static isClickUpdate = false;
  static device: DeviceRecord | null = null;
}

/** Forgets the devices, keys and tokens of a user who has signed out. */
export function forgetFlagsOfUser() {
  Object.assign(FlagGlobal, {
    bearerToken: null,
    tokenXm: null,
    listGatewayV2: [],
    listRada: [],
    lastedCmdGateway: {},
    gatewayRestore: null,
    deviceGatewayConfig: null,
    routerDevice: null,
    slockDevice: null,
    deviceATMTemp: null,
    deviceDoorTemp: null,
    isSaveCalibNew: {},
    deviceCalibUpdating: false,
    deviceCalibUpdatingNew: {},
    assistantList: [],
  } satisfies Partial<typeof FlagGlobal>);
  FlagGlobalDriverLed.clearConfigData();
  Object.assign(FlagGlobalSlock, {
    device: null,
    slockDevicePeripheral: null,
    slockScanDeviceFunction: () => null,
    slockTryDeviceFunction: () => null,
    cmdLatest: '',
  } satisfies Partial<typeof FlagGlobalSlock>);
  FlagGlobalSensorWithoutHS.device = null;
}
