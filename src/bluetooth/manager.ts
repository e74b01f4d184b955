import { AppState } from 'react-native';
import { ROOT_TYPE_DRIVER_LED } from '../app/constants/kinds';
import { FlagGlobalDriverLed, FlagGlobalSensorWithoutHS, FlagGlobalSlock } from '../app/flags';
import { flashMessageShowError, flashMessageShowWarning, ToastJS } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { pause } from '../app/waiting';
import { setListDeviceStateByDeviceByKeyValueObject } from '../device/bleState';
import { FunctionCustom } from '../device/FunctionCustom';
import { isSupportControlOffline } from '../device/helpers';
import { getRootIdByPeripheral } from '../device/helpers/bluetoothNames';
import { fetchListRoom } from '../device/loading';
import {
  getAllDeviceByRoom,
  getDeviceByPeriphralId,
  getDeviceListByRootID,
} from '../device/lookup';
import { updateDevices } from '../device/slices/room';
import { bluetooth } from '../platform/bluetooth';
import type { Peripheral } from '../platform/bluetooth/types';
import { getLocalNameByPeripheral, isAdvertOf, isLockInUse } from './adverts';
import { CommonDataStatic } from './flags';
import { disconnectBluetooth } from './gatt';
import { linkClosed, linkOpened } from './linkState';
import { BluetoothLinks, type Link, mayUse, recordOf, TRY_AGAIN } from './links';
import { discoverDeviceConfig, discoverDeviceLanConfig, type ScannedDevice } from './newDevices';
import { KEY_SERVICE_CONFIG_DEVICE_MESH, proxyPipe, SERVICE_CONTROL } from './protocol';
import { setStateOfBluetoothThisPhoneBluetoothControlAction } from './slice';

/** seconds for which a search looks around */
const SEARCH = 12;
/** ms between a change of the device list and the search that follows it */
const SETTLE = 300;
const TRY_LED_AGAIN = 1000;

/** Finds the devices near the phone that are waited for, links them and keeps their links. */
export class BluetoothControlNewClass extends BluetoothLinks {
  stateBluetoothOfPhone = false;
  goneHomeScreen = false;

  private isSearching = false;
  /** new devices that were reported in this search */
  private listDevice = new Set<string>();
  private isRegisterListener = false;
  private onNewDevice: ((device: ScannedDevice) => void) | null = null;

  /** Follows the phone's Bluetooth and the app itself, from its start. */
  start() {
    bluetooth.on('state', (isOn) => this.onStateOfPhone(isOn));
    // Other phones of the house may link the devices meanwhile.
    AppState.addEventListener('change', (state) => {
      if (state === 'background' && this.goneHomeScreen) this.disconnectAllDeiceByServices();
    });
    bluetooth.start().catch(() => {});
  }

  /** Listens to peripherals, once the app may use Bluetooth. */
  registerEventListener() {
    if (this.isRegisterListener) return;
    this.isRegisterListener = true;
    bluetooth.on('found', (peripheral) => this.onFound(peripheral));
    bluetooth.on('scanEnd', () => this.onSearchEnd());
    bluetooth.on('connected', ({ id }) => this.checkPeripheralConnected(id));
    bluetooth.on('disconnected', ({ id }) => this.onDisconnected(id));
    bluetooth.on('value', ({ id, bytes }) => this.onValue(id, bytes));
  }

  setIsConfig = (isConfig: boolean) => {
    this.isSendCmdConfig = isConfig;
  };
  setDevice = (device: DeviceRecord | null) => {
    this.device = device;
  };
  setStateConnect = (state: number) => {
    this.stateConnect = state;
  };
  setListIdWaitConnect = (list: string[]) => {
    this.listIdWaitConnect = list;
  };
  setGoneHomeScreen = (isGone: boolean) => {
    this.goneHomeScreen = isGone;
  };
  onHandleDiscoverPeripheral = (listener: ((device: ScannedDevice) => void) | null) => {
    this.onNewDevice = listener;
  };

  // Search.

  /**
   * Brings links and records together and looks for what is missing: after a change of the device list,
   * on return to the app, after a drop.
   */
  async getStateAndConnects(delay = SETTLE) {
    if (!mayUse() || !this.stateBluetoothOfPhone) return;
    for (const link of [...this.links.values()]) {
      const isThere = await bluetooth.isConnected(link.peripheral.id).catch(() => false);
      const device = recordOf(link);
      if (!isThere) this.end(link);
      // The list may have come anew from the server, which knows of no links.
      else if (link.isOpen && device && !device.devicesBle) linkOpened(device, link.peripheral);
    }
    if (this.isSettingUp()) return;
    this.awaitDevices();
    await pause(delay);
    if (this.listIdWaitConnect.length === 0 || this.isSettingUp()) return;
    this.isSendCmdConfig = false;
    // The search that runs finds them too.
    if (this.isSearching) return;
    // One link, open or not, keeps nobody from looking for further devices.
    this.stateConnect = BluetoothControlNewClass.STATE_NONE;
    await this.startFindAndConnect(null);
  }

  /** A new device is being set up: it would be left alone with half of what it needs. */
  private isSettingUp = () =>
    this.isSendCmdConfig &&
    (FlagGlobalDriverLed.isRunningConfig ||
      this.connecting.size > 0 ||
      [...this.links.values()].some(({ purpose }) => purpose !== 'control'));

  /** Waits for all devices of the house that the phone commands by itself. Locks are linked when needed. */
  private awaitDevices() {
    const linked = new Set(this.listIdsConnected);
    for (const device of getAllDeviceByRoom(appStore.getState().room.room))
      if (isSupportControlOffline(device) && !FunctionCustom.isTypeSlock(device.root_type))
        if (!linked.has(device.root_id)) this.waitFor(device.root_id);
    for (const rootId of this.listIdWaitConnect) this.markSearch(rootId, true);
  }

  private markSearch(rootId: string, isBleConnecting: boolean) {
    const [device] = getDeviceListByRootID(rootId);
    if (device && !!device.isBleConnecting !== isBleConnecting)
      setListDeviceStateByDeviceByKeyValueObject(device, { isBleConnecting });
  }

  /** Looks for one device, or for all that are waited for. One search runs at a time. */
  async startFindAndConnect(
    device: DeviceRecord | null,
    isConfig = false,
    _caller?: string,
    rootId: string | null = null,
  ) {
    if (!mayUse()) return;
    this.device = device;
    this.isSendCmdConfig = isConfig;
    if (!this.stateBluetoothOfPhone) {
      this.showLockSearch(false);
      return ToastJS.show(translate('bluetooth.turnOn'));
    }
    if (this.stateConnect > BluetoothControlNewClass.STATE_NONE) return;
    this.onChangeState(BluetoothControlNewClass.STATE_SCANNING);
    this.listDevice.clear();
    if (device) this.waitFor(rootId ?? device.root_id);

    const { peripheralSmartLockId: known } = appStore.getState().hubLock;
    const isKnownLock = !!device && !!known.id && equalVal(known.deviceId, device.id);
    if (isKnownLock && equalVal(FlagGlobalSlock.device?.id, device.id))
      return this.connect(known as Peripheral, 'control', device, false);
    this.rememberLock({});
    try {
      await bluetooth.scan({ seconds: SEARCH });
      // Not before: the end of somebody else's scan is reported first.
      this.isSearching = true;
    } catch {
      this.onChangeState(BluetoothControlNewClass.STATE_ERROR);
    }
  }

  private showLockSearch = (data: boolean) =>
    appStore.dispatch({ type: 'SET_LOADING_STATE_SVX_LOCK', data });

  stopFindDevice() {
    if (!mayUse()) return;
    if (this.isSearching) {
      this.isSearching = false;
      this.showLockSearch(false);
      for (const rootId of this.listIdWaitConnect) this.markSearch(rootId, false);
      if (this.stateConnect < BluetoothControlNewClass.STATE_CONNECTING)
        this.onChangeState(BluetoothControlNewClass.STATE_NONE);
    }
    bluetooth.stopScan().catch(() => {});
  }

  private onSearchEnd() {
    if (!this.isSearching) return;
    this.isSearching = false;
    this.onChangeState(BluetoothControlNewClass.STATE_TIMEOUT);
    this.showLockSearch(false);
    for (const rootId of this.listIdWaitConnect) {
      const [device] = getDeviceListByRootID(rootId);
      if (!device) continue;
      if (FunctionCustom.isTypeSlock(device.root_type) && FlagGlobalSlock.cmdLatest)
        flashMessageShowError(translate('switchEnableBleFail'));
      if (
        FunctionCustom.isTypeSensorWithOutHS(device.root_type) &&
        FlagGlobalSensorWithoutHS.isClickThreshold
      ) {
        flashMessageShowWarning(translate('connectSmokeSensorError'));
        FlagGlobalSensorWithoutHS.isClickThreshold = false;
      }
      this.markSearch(rootId, false);
    }
  }

  /** The device that is waited for and advertises itself so. */
  private recognise(peripheral: Peripheral): DeviceRecord | undefined {
    const awaited = this.listIdWaitConnect.map(
      (rootId) =>
        getDeviceListByRootID(rootId)[0] ?? (this.device?.root_id === rootId ? this.device : null),
    );
    return awaited.find((device) => device !== null && isAdvertOf(peripheral, device)) ?? undefined;
  }
  checkConnectByMacDevice = (peripheral: Peripheral): boolean => !!this.recognise(peripheral);

  private async onFound(peripheral: Peripheral) {
    if (!mayUse() || !this.isSearching) return;
    const { id } = peripheral;
    if (!this.listDevice.has(id)) {
      const added = discoverDeviceLanConfig(peripheral) ?? discoverDeviceConfig(peripheral);
      if (added) this.listDevice.add(id);
      if (added) this.onNewDevice?.(added);
    }
    if (this.isSendCmdConfig || this.connecting.has(id) || this.links.has(id)) return;
    const device = this.recognise(peripheral);
    if (!device) return;
    this.connecting.add(id);
    const isLinked = await bluetooth.isConnected(id).catch(() => false);
    this.connecting.delete(id);
    if (isLinked) {
      // A screen has a link of its own to it.
      this.stopWaiting(device.root_id);
      return this.markSearch(device.root_id, false);
    }
    this.onChangeState(BluetoothControlNewClass.STATE_CHECKING);
    await this.connect(peripheral, 'control', device);
  }

  /** Asks whether a device is linked, by this manager or by a screen. */
  async isRootIdConnected(
    rootId: string,
    onFound?: (peripheral: Peripheral) => void,
    onNotFound?: () => void,
  ) {
    if (!mayUse()) return;
    const own = [...this.links.values()].find((link) => link.isOpen && link.rootId === rootId);
    const others = await bluetooth.connected().catch(() => []);
    const isLock = !!rootId && FlagGlobalSlock.device?.root_id === rootId;
    const found =
      own?.peripheral ??
      others.find(
        (peripheral) =>
          !this.links.has(peripheral.id) &&
          ((!!rootId && getRootIdByPeripheral(peripheral).includes(rootId)) ||
            (isLock && isLockInUse(peripheral))),
      );
    if (found) onFound?.(found);
    else onNotFound?.();
  }

  // Connections.

  /** A device of the control service, to command it or, with `isConfig`, to set it up. */
  connectDevice = (peripheral: Peripheral, isConfig = false, retry = true) => {
    if (isConfig) this.isSendCmdConfig = true;
    return this.connect(peripheral, this.isSendCmdConfig ? 'setUp' : 'control', null, retry);
  };

  connectDeviceDoorMesh = (peripheral: Peripheral, retry = true) =>
    this.connect(peripheral, 'control', null, retry);

  /**
   * A mesh device: makes it join the chosen gateway, with `isFirstContact` work without one, with
   * `isOpenSensor` obey the phone.
   */
  connectDeviceMesh = (
    peripheral: Peripheral,
    isConfig = false,
    retry = true,
    isFirstContact = false,
    isOpenSensor = false,
  ) => {
    if (isConfig) this.isSendCmdConfig = true;
    const purpose = isOpenSensor ? 'control' : isFirstContact ? 'sensorSetUp' : 'join';
    return this.connect(peripheral, purpose, null, retry);
  };

  /** LED drivers are set up one at a time: the others are let go first. */
  async connectDeviceDriverLed(
    peripheral: Peripheral,
    isConfig = false,
    retry = true,
    isBatch = false,
  ) {
    if (!mayUse() || !peripheral) return;
    const linked = await bluetooth.connected().catch(() => []);
    for (const other of linked)
      if (
        other.id !== peripheral.id &&
        getLocalNameByPeripheral(other).includes(ROOT_TYPE_DRIVER_LED)
      ) {
        await this.letGo(other.id);
        await pause(SETTLE);
      }
    await this._doConnectDriverLed(peripheral, isConfig, retry, isBatch);
  }

  async _doConnectDriverLed(
    peripheral: Peripheral,
    isConfig: boolean,
    retry: boolean,
    isBatch: boolean,
  ): Promise<void> {
    if (isConfig) this.isSendCmdConfig = true;
    this.forgetFailed(peripheral.id);
    this.connecting.add(peripheral.id);
    try {
      await this.link(peripheral, this.isSendCmdConfig ? 'setUp' : 'control', null, isBatch);
    } catch (error) {
      this.connecting.delete(peripheral.id);
      FlagGlobalDriverLed.isRetrying = isBatch && retry;
      if (FlagGlobalDriverLed.isRetrying) {
        await pause(TRY_LED_AGAIN);
        return this._doConnectDriverLed(peripheral, isConfig, false, isBatch);
      }
      FlagGlobalDriverLed.addPeripheralFail(peripheral);
      return this.connectFailed(peripheral, null, error);
    }
    this.connecting.delete(peripheral.id);
    FlagGlobalDriverLed.isRetrying = false;
  }

  private forgetFailed(id: string): boolean {
    const failed = FlagGlobalDriverLed.listPeripheralFail;
    FlagGlobalDriverLed.listPeripheralFail = failed.filter((peripheral) => peripheral.id !== id);
    return FlagGlobalDriverLed.listPeripheralFail.length < failed.length;
  }

  /** A LED driver that was given up and comes late is let go. */
  private checkPeripheralConnected(id: string) {
    if (this.forgetFailed(id)) disconnectBluetooth(id);
  }

  protected onLoss({ isOpen, purpose, rootId }: Link) {
    if (purpose !== 'control') return;
    if (!isOpen) this.waitFor(rootId);
    else if (isSupportControlOffline(getDeviceListByRootID(rootId)[0]))
      this.getStateAndConnects(TRY_AGAIN);
  }

  private async letGo(id: string, isStatusKept = false) {
    const link = this.links.get(id);
    const device = getDeviceByPeriphralId(id);
    if (link) this.end(link, true, isStatusKept);
    // A screen had it for itself.
    else if (device) linkClosed(device, id, isStatusKept);
    await disconnectBluetooth(id);
  }

  private async letGoAll(service: string, isStatusKept = false) {
    if (this.links.size > 0) this.onChangeState(BluetoothControlNewClass.STATE_NONE);
    this.device = null;
    const linked = await bluetooth.connected(service).catch(() => []);
    await Promise.all(linked.map(({ id }) => this.letGo(id, isStatusKept)));
  }

  async disconnectByRootId(rootId: string) {
    if (!mayUse()) return;
    const linked = await bluetooth.connected().catch(() => []);
    const device = linked.find((peripheral) =>
      equalVal(this.links.get(peripheral.id)?.rootId ?? getRootIdByPeripheral(peripheral), rootId),
    );
    if (device) await this.letGo(device.id);
  }

  /** Lets all devices go that are commanded; a set-up goes on, unless it is the one that ends (`byName`). */
  async disconnectAllDeiceByServices(_caller?: unknown, byName = false) {
    if (!mayUse() || (this.isSendCmdConfig && !byName)) return;
    this.connecting.clear();
    await this.letGoAll(proxyPipe.service);
    await this.letGoAll(SERVICE_CONTROL);
  }
  async disconnectDoorMeshByServices(_reason?: unknown) {
    if (mayUse()) await this.letGoAll(proxyPipe.service);
  }
  async disconnectDeviceMeshService(_reason?: unknown) {
    if (mayUse()) await this.letGoAll(KEY_SERVICE_CONFIG_DEVICE_MESH, true);
  }

  /** The next person has other devices. */
  forgetAll() {
    this.listIdWaitConnect = [];
    this.device = null;
    this.isSendCmdConfig = false;
    this.goneHomeScreen = false;
    for (const { peripheral, patience } of this.links.values()) {
      clearTimeout(patience);
      disconnectBluetooth(peripheral.id);
    }
    this.links.clear();
    this.connecting.clear();
    this.onChangeState(BluetoothControlNewClass.STATE_NONE);
  }

  private onStateOfPhone(isOn: boolean) {
    this.stateBluetoothOfPhone = isOn;
    CommonDataStatic.isBleTurnOn = isOn;
    appStore.dispatch(setStateOfBluetoothThisPhoneBluetoothControlAction(isOn));
    if (!isOn) this.setStateDeviceWhenBluetoothOff();
    else if (this.goneHomeScreen) this.getStateAndConnects();
  }

  /** All links are gone with the phone's Bluetooth, and nobody reports their ends. */
  setStateDeviceWhenBluetoothOff(reload = true) {
    this.isSearching = false;
    this.connecting.clear();
    for (const link of [...this.links.values()]) this.end(link, true);
    this.showLockSearch(false);
    this.onChangeState(BluetoothControlNewClass.STATE_NONE);
    const left = getAllDeviceByRoom(appStore.getState().room.room).filter(
      ({ devicesBle, isBleConnecting }) => devicesBle || isBleConnecting,
    );
    for (const device of left) Object.assign(device, { devicesBle: null, isBleConnecting: false });
    if (left.length > 0) appStore.dispatch(updateDevices(left));
    if (reload && this.goneHomeScreen && currentUser())
      appStore.dispatch(fetchListRoom('StateDeviceWhenBluetoothOff'));
  }
}

export const BluetoothControlNew = new BluetoothControlNewClass();
