import {
  ERROR_CANNOT_CONNECT_DEVICE,
  ERROR_START_NOTIFICATION_MESH,
  ERROR_WRITE_BLE,
} from '../app/constants/bluetooth';
import { ROOT_TYPE_DRIVER_LED } from '../app/constants/kinds';
import {
  FlagGlobal,
  FlagGlobalDriverLed,
  FlagGlobalSensorWithoutHS,
  FlagGlobalSlock,
} from '../app/flags';
import { messageOf, ToastJS } from '../app/flash';
import { isIos } from '../app/helpers/phone';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { pause } from '../app/waiting';
import { setStateOfDeviceScanTimeout } from '../device/bleState';
import { FunctionCustom } from '../device/FunctionCustom';
import type { Frame } from '../device/family';
import { getRootIdByPeripheral } from '../device/helpers/bluetoothNames';
import { navigationToErrorScreen } from '../device/helpers/setUp';
import { handlerResponseGateway } from '../device/lan/replies';
import { getDeviceListByRootID } from '../device/lookup';
import { bluetooth } from '../platform/bluetooth';
import type { Peripheral } from '../platform/bluetooth/types';
import { extractDeviceID } from './adverts';
import { BluetoothConfigCmd, BluetoothConfigHandler, type ConfigListener } from './configuration';
import { CommonDataStatic } from './flags';
import { askForLongFrames, disconnectBluetooth, openPipe, writeTo } from './gatt';
import { linkClosed, linkOpened } from './linkState';
import type { ScannedDevice } from './newDevices';
import { openingFor, type Purpose } from './openings';
import { author_Connection, controlPipe, FrameReader, ownKey, type Pipe } from './protocol';
import { bleReplied } from './replies';
import {
  setDefaultDataBluetoothControlAction,
  setDeviceAndPeripheralBluetoothControlAction,
} from './slice';

/** ms before a connection that failed is tried once more */
export const TRY_AGAIN = 3000;
/** ms after which the start of a session is sent a second time */
const REPEAT = 200;
/** ms within which a device opens its session, or is let go: while it is linked nobody can find it */
const PATIENCE = 6000;

export interface Link {
  peripheral: Peripheral;
  purpose: Purpose;
  /** empty for a device that is nobody's yet */
  rootId: string;
  /** as it was found: a device under test has no record in the house */
  device: DeviceRecord | null;
  reader?: FrameReader;
  isOpen: boolean;
  patience?: ReturnType<typeof setTimeout>;
}

export const recordOf = ({
  rootId,
  device,
}: Pick<Link, 'rootId' | 'device'>): DeviceRecord | null =>
  getDeviceListByRootID(rootId)[0] ?? device;

/** The device of the house that a peripheral is, when nobody says which. */
const deviceBehind = (peripheral: Peripheral): DeviceRecord | null =>
  getDeviceListByRootID(getRootIdByPeripheral(peripheral))[0] ??
  getDeviceListByRootID(extractDeviceID(peripheral.advertising))[0] ??
  null;

export const mayUse = () => CommonDataStatic.isLocationAndBleOkFun();

const showSetUpError = (step: string, error: unknown, id: string) => {
  // While developers look at what is wrong with the services, this one must not cover it.
  if (
    step === ERROR_START_NOTIFICATION_MESH &&
    FlagGlobal.isDebugPreferBleServiceUuidErrorInConfigErrorScreen
  )
    return;
  navigationToErrorScreen(`${step}: ${messageOf(error)}`, id);
};

/** The links that the phone has to devices: connects, opens, reads and ends them. */
export abstract class BluetoothLinks {
  static readonly STATE_ERROR = -3;
  static readonly STATE_TIMEOUT = -2;
  static readonly STATE_DISCONNECT = -1;
  static readonly STATE_NONE = 0;
  static readonly STATE_SCANNING = 1;
  /** a device that is waited for was found */
  static readonly STATE_CHECKING = 2;
  static readonly STATE_CONNECTING = 3;
  static readonly STATE_CONNECTED = 4;

  stateConnect: number = BluetoothLinks.STATE_NONE;
  /** root ids of the devices to be linked */
  listIdWaitConnect: string[] = [];
  /** the one device that is looked for; null for all that are waited for */
  device: DeviceRecord | null = null;
  /** devices are set up, not commanded: the search connects to none by itself */
  isSendCmdConfig = false;

  protected links = new Map<string, Link>();
  /** peripherals that are being connected; who is taken out is not wanted any more */
  protected connecting = new Set<string>();
  private onState: ((state: number) => void) | null = null;
  private onBusy: ((isBusy: boolean) => void) | null = null;
  private onMessage: ConfigListener | null = null;

  /** A device has left by itself. */
  protected abstract onLoss(link: Link): void;

  /** root ids of the devices with an open session */
  get listIdsConnected(): string[] {
    return [...this.links.values()].filter(({ isOpen }) => isOpen).map(({ rootId }) => rootId);
  }

  /** Who is told by it: one listener each, the last one counts. */
  onEventListener = (listener: ((state: number) => void) | null) => {
    this.onState = listener;
  };
  onProcessingConnectListener = (listener: ((isBusy: boolean) => void) | null) => {
    this.onBusy = listener;
  };
  onMgsListener = (listener: ConfigListener | null) => {
    this.onMessage = listener;
  };

  onChangeState(state: number) {
    if (!mayUse()) return;
    this.stateConnect = state;
    this.onState?.(state);
    const isBusy = state >= BluetoothLinks.STATE_SCANNING && state < BluetoothLinks.STATE_CONNECTED;
    FlagGlobal.isLoadingScanBle = isBusy;
    if (this.device && !isBusy) setStateOfDeviceScanTimeout();
    this.onBusy?.(isBusy);
  }

  protected waitFor(rootId: string) {
    if (rootId && !this.listIdWaitConnect.includes(rootId)) this.listIdWaitConnect.push(rootId);
  }
  protected stopWaiting(rootId: string) {
    this.listIdWaitConnect = this.listIdWaitConnect.filter((id) => id !== rootId);
  }

  /** Connects, and tries it once more after a while when that fails. */
  protected async connect(
    peripheral: Peripheral,
    purpose: Purpose,
    device: DeviceRecord | null,
    retry = true,
  ): Promise<void> {
    if (!mayUse() || !peripheral || this.connecting.has(peripheral.id)) return;
    this.connecting.add(peripheral.id);
    try {
      await this.link(peripheral, purpose, device);
    } catch (error) {
      this.connectFailed(peripheral, device, error, retry);
      if (!retry) return;
      await pause(TRY_AGAIN);
      const isWanted = this.connecting.delete(peripheral.id);
      if (isWanted) await this.connect(peripheral, purpose, device, false);
    } finally {
      this.connecting.delete(peripheral.id);
    }
  }

  protected connectFailed(
    peripheral: Peripheral,
    given: DeviceRecord | null,
    error: unknown,
    isTriedAgain = false,
  ) {
    this.onChangeState(BluetoothLinks.STATE_ERROR);
    const device = given ?? deviceBehind(peripheral);
    if (device) ToastJS.show(translate('bluetooth.connectFailed', { deviceName: device.name }));
    // Another one may have its address by now: it is looked for the next time.
    if (appStore.getState().hubLock.peripheralSmartLockId.id === peripheral.id)
      this.rememberLock({});
    if (!isTriedAgain && this.isSendCmdConfig)
      showSetUpError(ERROR_CANNOT_CONNECT_DEVICE, error, getRootIdByPeripheral(peripheral));
  }

  /** Connects and opens the link. Fails when there is no connection; what comes later is dealt with here. */
  protected async link(
    peripheral: Peripheral,
    purpose: Purpose,
    given: DeviceRecord | null,
    isBatch = false,
  ) {
    const { id } = peripheral;
    await bluetooth.connect(id);
    const isLate =
      isBatch &&
      (peripheral as ScannedDevice).root_type === ROOT_TYPE_DRIVER_LED &&
      FlagGlobalDriverLed.deviceCurrent?.id !== id;
    if (isLate || !this.connecting.has(id)) return void disconnectBluetooth(id);
    const device = given ?? deviceBehind(peripheral);
    const rootId = device?.root_id ?? getRootIdByPeripheral(peripheral);
    const link: Link = { peripheral, purpose, rootId, device, isOpen: false };
    this.links.set(id, link);
    this.stopWaiting(rootId);
    this.onChangeState(BluetoothLinks.STATE_CONNECTING);
    await this.open(link, isBatch);
  }

  private async open(link: Link, isBatch: boolean) {
    const { peripheral, purpose } = link;
    let step = '';
    let words = 'Error:';
    try {
      const { pipe, read, first, errors } = await openingFor(peripheral, purpose, link.device);
      link.reader = new FrameReader(read);
      [step, words] = [errors.services, 'retrieveServices error '];
      await openPipe(peripheral.id, pipe, () => {
        [step, words] = [errors.notifications, 'Notification error '];
      });
      if (isBatch && isIos && purpose === 'setUp') {
        this.onChangeState(BluetoothLinks.STATE_CONNECTED);
        return appStore.dispatch({ type: 'SET_STATE_LOAD_INDEX', data: true });
      }
      await askForLongFrames(peripheral.id);
      if (!first) return this.onSessionOpen(link);
      if (purpose === 'control')
        link.patience = setTimeout(() => disconnectBluetooth(peripheral.id), PATIENCE);
      const bytes = first.cipher.seal(first.text);
      if (first.isRepeated)
        setTimeout(() => {
          if (this.links.get(peripheral.id) === link)
            writeTo(peripheral.id, first.pipe, bytes).catch(() => {});
        }, REPEAT);
      await this.write(link, first.pipe, bytes);
    } catch (error) {
      this.onChangeState(BluetoothLinks.STATE_ERROR);
      if (step || purpose === 'join') ToastJS.show(words + messageOf(error));
      if (this.isSendCmdConfig && step) showSetUpError(step, error, link.rootId || peripheral.id);
      disconnectBluetooth(peripheral.id);
    }
  }

  private async write(link: Link, pipe: Pipe, bytes: Uint8Array, retry = true) {
    const { id } = link.peripheral;
    try {
      await writeTo(id, pipe, bytes);
    } catch (error) {
      this.onChangeState(BluetoothLinks.STATE_ERROR);
      if (retry) await this.write(link, pipe, bytes, false);
      else if (this.isSendCmdConfig) showSetUpError(ERROR_WRITE_BLE, error, id);
    }
  }

  /** Speaks to a device that is being set up. Its network's password goes to no other link. */
  async sendCmdByRootId(text: string, rootId: string) {
    if (!mayUse()) return;
    try {
      const link = [...this.links.values()].find((one) => equalVal(one.rootId, rootId));
      if (!link) throw new Error(translate('bluetooth.notConnected'));
      await writeTo(link.peripheral.id, controlPipe, ownKey(rootId).seal(text));
    } catch (error) {
      if (this.isSendCmdConfig) showSetUpError(ERROR_WRITE_BLE, error, rootId);
    }
  }

  protected rememberLock = (data: object) =>
    appStore.dispatch({ type: 'SET_PERIPHERAL_ID_SMART_LOCK', data });

  // What devices say.

  protected onValue(id: string, bytes: Uint8Array) {
    const link = this.links.get(id);
    const frame = link?.reader?.take(bytes);
    if (!link || !frame || !mayUse()) return;
    try {
      this.read(link, frame);
    } catch {
      // A frame that its reader cannot take must not end the link.
    }
  }

  private read(link: Link, frame: Frame) {
    const { peripheral, purpose, rootId } = link;
    if (purpose === 'join' || purpose === 'sensorSetUp') return this.onJoinReply(link, frame);
    if (purpose === 'setUp' && 'cmd' in frame) {
      if (frame.cmd === BluetoothConfigCmd.KEY_GET_INFO)
        this.onChangeState(BluetoothLinks.STATE_CONNECTED);
      return BluetoothConfigHandler(frame, this.onMessage, (text) =>
        this.sendCmdByRootId(text, rootId),
      );
    }
    const device = recordOf(link);
    if (device && bleReplied(device, peripheral, frame) === author_Connection)
      this.onSessionOpen(link);
  }

  private onJoinReply({ purpose, peripheral }: Link, frame: Frame) {
    const gateway = FlagGlobal.deviceGatewayConfig;
    if (purpose === 'sensorSetUp') {
      FlagGlobalSensorWithoutHS.deviceSensorWithOutHSConfig = false;
      const found = { ...frame, deviceBle: peripheral, configWithoutHs: true };
      appStore.dispatch(handlerResponseGateway(gateway, found));
    } else if (gateway) appStore.dispatch(handlerResponseGateway(gateway, frame));
  }

  private onSessionOpen(link: Link) {
    const { peripheral } = link;
    const device = recordOf(link);
    if (link.isOpen || !device) return;
    link.isOpen = true;
    clearTimeout(link.patience);
    if (FunctionCustom.isTypeSensorWithOutHS(device.root_type))
      FlagGlobalSensorWithoutHS.isClickThreshold = false;
    if (equalVal(FlagGlobalSlock.device?.id, device.id))
      this.rememberLock({ ...peripheral, deviceId: device.id });
    if (FunctionCustom.isTypeDoorMesh(device.root_type))
      appStore.dispatch(setDeviceAndPeripheralBluetoothControlAction(device, peripheral));
    linkOpened(device, peripheral);
    this.onChangeState(BluetoothLinks.STATE_CONNECTED);
  }

  // The end of links.

  protected onDisconnected(id: string) {
    const link = this.links.get(id);
    if (link) this.end(link);
  }

  /** `isLetGo`: the app itself ends it. A device that left by itself is looked for again. */
  protected end(link: Link, isLetGo = false, isStatusKept = false) {
    const { peripheral, isOpen } = link;
    if (!this.links.delete(peripheral.id)) return;
    clearTimeout(link.patience);
    const device = recordOf(link);
    if (isOpen && device) linkClosed(device, peripheral.id, isStatusKept);
    appStore.dispatch(setDefaultDataBluetoothControlAction());
    this.onChangeState(BluetoothLinks.STATE_DISCONNECT);
    if (!isLetGo) this.onLoss(link);
  }
}
