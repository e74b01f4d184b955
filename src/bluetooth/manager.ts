import { AppState } from 'react-native';
import { FlagGlobalDriverLed } from '../app/flags';
import { flashMessageShowWarning } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { pause, within } from '../app/waiting';
import { FunctionCustom } from '../device/FunctionCustom';
import { isSupportControlOffline } from '../device/helpers/abilities';
import { fetchListRoom } from '../device/loading';
import { getAllDeviceByRoom, getDeviceListAnywhere, getDeviceListByRootID } from '../device/lookup';
import { bluetooth } from '../platform/bluetooth';
import type { Peripheral } from '../platform/bluetooth/types';
import { isAdvertOf } from './adverts';
import { BluetoothConnections, forgetFailedLed, mayUse, TRY_AGAIN } from './connections';
import { CommonDataStatic } from './flags';
import { disconnectBluetooth } from './gatt';
import { readGrants } from './grants';
import { noteLink, noteSearch } from './linkState';
import { allLinks, DeviceLink, linkTo, openLinks, peripheralLeft, valueNotified } from './links';
import { lockNotFound, rememberLock, showLockSearch } from './lock';
import { peripheralFound, Search, scanLost } from './search';
import { setStateOfBluetoothThisPhoneBluetoothControlAction } from './slice';

/** seconds for which a search looks around */
const SEARCH = 12;
/** ms between a change of the device list and the search that follows it */
const SETTLE = 300;

/** Finds the devices near the phone that are waited for, links them and keeps their links. */
export class BluetoothControlNewClass extends BluetoothConnections {
  stateBluetoothOfPhone = false;
  /** the home screen has been there: links are let go in the background and made anew on return */
  goneHomeScreen = false;

  private search = new Search(
    (peripheral) => this.onFound(peripheral),
    () => this.onSearchEnd(),
  );

  /** Follows the phone's Bluetooth and the app itself, from its start. */
  start() {
    bluetooth.on('state', (isOn) => this.onStateOfPhone(isOn));
    bluetooth.on('found', peripheralFound);
    bluetooth.on('value', valueNotified);
    bluetooth.on('disconnected', peripheralLeft);
    // A LED driver that was given up comes late.
    bluetooth.on('connected', ({ id }) => forgetFailedLed(id) && disconnectBluetooth(id));
    AppState.addEventListener('change', (state) => {
      if (!this.goneHomeScreen) return;
      // Other phones of the house may link the devices meanwhile.
      if (state === 'background') this.disconnectAllDeiceByServices();
      else if (state === 'active') this.getStateAndConnects();
    });
  }

  setIsConfig = (isConfig: boolean) => {
    this.isSendCmdConfig = isConfig;
  };
  setListIdWaitConnect = (list: string[]) => {
    this.listIdWaitConnect = list;
  };

  /**
   * Brings links and records together and looks for what is missing: after a change of the device list,
   * on return to the app, after a drop.
   */
  async getStateAndConnects(delay = SETTLE) {
    // The permissions may have been given since the last time. iOS asks for them here.
    await Promise.all([bluetooth.start().catch(() => {}), readGrants()]);
    if (!mayUse() || !this.stateBluetoothOfPhone) return;
    for (const link of openLinks()) {
      const isThere = await bluetooth.isConnected(link.id).catch(() => false);
      if (!isThere) link.lose();
      // The list may have come anew from the server, which knows of no links.
      else if (!link.device.devicesBle) noteLink(link.device, link.peripheral);
    }
    if (this.isSettingUp()) return;
    this.awaitDevices();
    this.showSearch(true);
    await pause(delay);
    if (this.isSettingUp()) return this.showSearch(false);
    // A search that runs finds them too.
    if (this.listIdWaitConnect.length > 0 && !this.search.isRunning)
      await this.startFindAndConnect(null);
  }

  /** A new device is being set up: it would be left alone with half of what it needs. */
  private isSettingUp = () =>
    FlagGlobalDriverLed.isRunningConfig || allLinks().some((link) => !(link instanceof DeviceLink));

  /** Waits for all devices of the house that the phone commands by itself. Locks are linked when needed. */
  private awaitDevices() {
    const linked = new Set(openLinks().map(({ rootId }) => rootId));
    for (const device of getAllDeviceByRoom(appStore.getState().room.room))
      if (isSupportControlOffline(device) && !FunctionCustom.isTypeSlock(device.root_type))
        if (!linked.has(device.root_id)) this.waitFor(device.root_id);
  }

  private showSearch(isSearching: boolean) {
    for (const rootId of this.listIdWaitConnect) noteSearch(rootId, isSearching);
  }

  /** Looks for one device, or for all that are waited for. */
  async startFindAndConnect(device: DeviceRecord | null) {
    const rootId = device?.root_id;
    if (!mayUse()) return;
    if (!this.stateBluetoothOfPhone) {
      this.showSearch(false);
      if (device) flashMessageShowWarning(translate('bluetooth.turnOn'));
      return;
    }
    const link = device && openLinks().find((one) => one.rootId === rootId);
    if (link) return noteLink(link.device, link.peripheral);
    this.device = device;
    this.isSendCmdConfig = false;
    this.givenUp.clear();
    this.onChangeState(BluetoothControlNewClass.STATE_SCANNING);
    if (device && rootId) {
      this.waitFor(rootId);
      noteSearch(rootId, true);
      if (FunctionCustom.isTypeSlock(device.root_type)) showLockSearch(true);
    }
    const { peripheralSmartLockId: known } = appStore.getState().hubLock;
    if (device && known.id) {
      rememberLock({});
      if (equalVal(known.deviceId, device.id)) return this.linkKnown(known as Peripheral, device);
    }
    try {
      await this.search.start(SEARCH);
    } catch {
      this.showSearch(false);
      this.onChangeState(BluetoothControlNewClass.STATE_ERROR);
    }
  }

  /** Connects the lock that was linked last, without a search. Phones wait long for one that is away. */
  private async linkKnown(lock: Peripheral, device: DeviceRecord) {
    await within(this.linkDevice(lock, device, false), SEARCH * 1000, undefined);
    const link = linkTo(lock.id);
    if (link?.isConnected) return;
    link?.close();
    this.onSearchEnd();
  }

  stopFindDevice() {
    if (!mayUse() || !this.search.isRunning) return;
    this.search.stop();
    this.showSearch(false);
    if (this.stateConnect < BluetoothControlNewClass.STATE_CONNECTING)
      this.onChangeState(BluetoothControlNewClass.STATE_NONE);
  }

  private onSearchEnd() {
    this.onChangeState(BluetoothControlNewClass.STATE_TIMEOUT);
    for (const rootId of this.listIdWaitConnect) {
      const [device] = getDeviceListAnywhere(rootId);
      if (!device) continue;
      if (FunctionCustom.isTypeSlock(device.root_type)) lockNotFound();
      noteSearch(rootId, false);
    }
    // Those of the house had to wait for the set-up of another.
    if (this.isSendCmdConfig) this.getStateAndConnects();
  }

  private onFound(peripheral: Peripheral) {
    // In the background a device would only be kept from the other phones of the house.
    if (!mayUse() || AppState.currentState === 'background') return;
    if (this.isSendCmdConfig || linkTo(peripheral.id) || this.givenUp.has(peripheral.id)) return;
    const device = this.recognise(peripheral);
    if (!device) return;
    this.onChangeState(BluetoothControlNewClass.STATE_CHECKING);
    this.linkDevice(peripheral, device);
  }

  /** The device that is waited for and advertises itself so. */
  private recognise(peripheral: Peripheral): DeviceRecord | undefined {
    const awaited = this.listIdWaitConnect.map(
      (rootId) =>
        getDeviceListByRootID(rootId)[0] ?? (this.device?.root_id === rootId ? this.device : null),
    );
    return awaited.find((device) => device !== null && isAdvertOf(peripheral, device)) ?? undefined;
  }

  protected onLoss({ isOpen, rootId, device }: DeviceLink) {
    if (isOpen) {
      if (isSupportControlOffline(device)) this.getStateAndConnects(TRY_AGAIN);
      return;
    }
    // It never took a command: whoever waits for it is told with the end of the search.
    this.waitFor(rootId);
    if (!this.search.isRunning) this.onSearchEnd();
  }

  /** Lets a device go, and looks for it no longer. */
  disconnectByRootId(rootId: string) {
    this.stopWaiting(rootId);
    noteSearch(rootId, false);
    allLinks()
      .find((link) => equalVal(link.rootId, rootId))
      ?.close();
  }

  /** Lets all devices go that are commanded, and with `byName` those that were set up too. */
  disconnectAllDeiceByServices(_caller?: unknown, byName = false) {
    this.device = null;
    for (const link of allLinks()) if (byName || link instanceof DeviceLink) link.close();
  }

  /** Another house has other devices. */
  leaveHouse() {
    this.stopFindDevice();
    this.listIdWaitConnect = [];
    this.disconnectAllDeiceByServices();
  }

  /** The next person has other devices. */
  forgetAll() {
    this.search.stop();
    this.listIdWaitConnect = [];
    this.isSendCmdConfig = false;
    this.goneHomeScreen = false;
    this.disconnectAllDeiceByServices(undefined, true);
    this.onChangeState(BluetoothControlNewClass.STATE_NONE);
  }

  private onStateOfPhone(isOn: boolean) {
    // On its way from on to off and back Android reports several states that are not "on".
    if (isOn === this.stateBluetoothOfPhone) return;
    this.stateBluetoothOfPhone = isOn;
    CommonDataStatic.isBleTurnOn = isOn;
    appStore.dispatch(setStateOfBluetoothThisPhoneBluetoothControlAction(isOn));
    if (!isOn) this.setStateDeviceWhenBluetoothOff();
    else if (this.goneHomeScreen) this.getStateAndConnects();
  }

  /** All links are gone with the phone's Bluetooth, and nobody reports their ends. */
  setStateDeviceWhenBluetoothOff(reload = true) {
    scanLost();
    this.search.stop();
    for (const link of allLinks()) link.close();
    this.onSearchEnd();
    this.onChangeState(BluetoothControlNewClass.STATE_NONE);
    if (reload && this.goneHomeScreen && currentUser())
      appStore.dispatch(fetchListRoom('StateDeviceWhenBluetoothOff'));
  }
}

export const BluetoothControlNew = new BluetoothControlNewClass();
