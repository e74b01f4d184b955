import { ERROR_START_NOTIFICATION_MESH, ERROR_WRITE_BLE } from '../app/constants/bluetooth';
import { FlagGlobal, FlagGlobalDriverLed, FlagGlobalSensorWithoutHS } from '../app/flags';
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
import type { Peripheral } from '../platform/bluetooth/types';
import { extractDeviceID, getLocalNameByPeripheral, getRootTypeByRootID } from './adverts';
import { BluetoothConfigCmd, BluetoothConfigHandler, type ConfigListener } from './configuration';
import { CommonDataStatic } from './flags';
import { disconnectBluetooth, LinkError, writeTo } from './gatt';
import { allLinks, DeviceLink, Link, linkTo } from './links';
import { showLockSearch } from './lock';
import { type Opening, openJoin, openSensorSetUp, openSetUp } from './openings';
import { controlPipe, ownKey } from './protocol';

/** ms before a connection that failed is tried once more */
export const TRY_AGAIN = 3000;
const TRY_LED_AGAIN = 1000;
/** ms between two LED drivers that are let go */
const PACE = 300;

export const mayUse = () => CommonDataStatic.isLocationAndBleOkFun();

/** The device of the house that a peripheral is, when nobody says which. */
export const deviceBehind = (peripheral: Peripheral): DeviceRecord | undefined =>
  getDeviceListByRootID(getRootIdByPeripheral(peripheral))[0] ??
  getDeviceListByRootID(extractDeviceID(peripheral.advertising))[0];

/** How a device is set up: what it is told first, and who reads its answers. */
interface Dialogue {
  opening: () => Opening | Promise<Opening>;
  onFrame: (frame: Frame) => void;
}

/** Connects devices, to command them or to set them up, and tells how far it is. */
export abstract class BluetoothConnections {
  static readonly STATE_ERROR = -3;
  static readonly STATE_TIMEOUT = -2;
  static readonly STATE_DISCONNECT = -1;
  static readonly STATE_NONE = 0;
  static readonly STATE_SCANNING = 1;
  /** a device that is waited for was found */
  static readonly STATE_CHECKING = 2;
  static readonly STATE_CONNECTING = 3;
  static readonly STATE_CONNECTED = 4;

  stateConnect: number = BluetoothConnections.STATE_NONE;
  /** root ids of the devices to be linked */
  listIdWaitConnect: string[] = [];
  /** the device that somebody looks for; null for all that are waited for */
  device: DeviceRecord | null = null;
  /** devices are set up, not commanded: the search connects to none by itself */
  isSendCmdConfig = false;
  /** peripherals that failed for good in this search, which would find them again at once */
  protected givenUp = new Set<string>();

  private onState: ((state: number) => void) | null = null;
  private onMessage: ConfigListener | null = null;

  /** A device of the house has left by itself. */
  protected abstract onLoss(link: DeviceLink): void;

  /** Who is told by it: one listener each, the last one counts. */
  onEventListener = (listener: ((state: number) => void) | null) => {
    this.onState = listener;
  };
  onMgsListener = (listener: ConfigListener | null) => {
    this.onMessage = listener;
  };

  onChangeState(state: number) {
    if (!mayUse()) return;
    this.stateConnect = state;
    this.onState?.(state);
    const { STATE_SCANNING, STATE_CONNECTED } = BluetoothConnections;
    if (state >= STATE_SCANNING && state < STATE_CONNECTED) return;
    if (this.device) setStateOfDeviceScanTimeout();
    showLockSearch(false);
  }

  protected waitFor(rootId: string) {
    if (rootId && !this.listIdWaitConnect.includes(rootId)) this.listIdWaitConnect.push(rootId);
  }
  protected stopWaiting(rootId: string) {
    this.listIdWaitConnect = this.listIdWaitConnect.filter((id) => id !== rootId);
  }

  /** Connects, and tries it once more after `again` ms. False when there is no connection in the end. */
  private async connect(link: Link, again?: number): Promise<boolean> {
    try {
      await link.connect();
    } catch (error) {
      if (link.isEnded) return false;
      this.fail(link, error, again === undefined);
      if (again === undefined) {
        link.close();
        return false;
      }
      await pause(again);
      return !link.isEnded && this.connect(link);
    }
    this.stopWaiting(link.rootId);
    this.onChangeState(BluetoothConnections.STATE_CONNECTING);
    return true;
  }

  private fail(link: Link, error: unknown, isLast = true) {
    const { peripheral } = link;
    if (isLast) this.givenUp.add(peripheral.id);
    this.onChangeState(BluetoothConnections.STATE_ERROR);
    if (!(error instanceof LinkError)) return ToastJS.show(messageOf(error));
    const device = link instanceof DeviceLink ? link.device : deviceBehind(peripheral);
    const deviceName = device?.name ?? getLocalNameByPeripheral(peripheral);
    // Of a new device the page of set-up errors tells.
    if (device || !this.isSendCmdConfig)
      ToastJS.show(translate('bluetooth.connectFailed', { deviceName }));
    if (isLast && this.isSendCmdConfig)
      showSetUpError(error, getRootIdByPeripheral(peripheral) || peripheral.id);
  }

  /** Links a device of the house. */
  async linkDevice(peripheral: Peripheral, device: DeviceRecord, retry = true) {
    if (!mayUse() || linkTo(peripheral.id)) return;
    const link: DeviceLink = new DeviceLink(peripheral, device, {
      onOpen: () => this.onChangeState(BluetoothConnections.STATE_CONNECTED),
      onEnd: (isLoss) => {
        this.onChangeState(BluetoothConnections.STATE_DISCONNECT);
        if (isLoss) this.onLoss(link);
      },
    });
    if (await this.connect(link, retry ? TRY_AGAIN : undefined))
      await this.open(link, link.openSession());
  }

  private async open(link: Link, opening: Promise<void>) {
    try {
      await opening;
    } catch (error) {
      if (link.isEnded) return;
      this.fail(link, error);
      link.lose();
      disconnectBluetooth(link.id);
    }
  }

  /** Speaks to a device that is not of the house yet. False when it cannot be connected. */
  private async setUp(peripheral: Peripheral, dialogue: Dialogue, again?: number) {
    if (!mayUse() || linkTo(peripheral.id)) return false;
    const link = new Link(peripheral, getRootIdByPeripheral(peripheral), {
      onFrame: dialogue.onFrame,
      onEnd: () => this.onChangeState(BluetoothConnections.STATE_DISCONNECT),
    });
    const isConnected = await this.connect(link, again);
    const open = async () => link.open(await dialogue.opening());
    if (isConnected) await this.open(link, open());
    return isConnected;
  }

  /** A device that takes its network from the phone. */
  private configuring(peripheral: Peripheral): Dialogue {
    const read = BluetoothConfigHandler(
      (frame) => this.onMessage?.(frame),
      (text) => this.sendCmdByRootId(text, getRootIdByPeripheral(peripheral)),
    );
    return {
      opening: () => openSetUp(peripheral),
      onFrame: (frame) => {
        if (frame.cmd === BluetoothConfigCmd.KEY_GET_INFO)
          this.onChangeState(BluetoothConnections.STATE_CONNECTED);
        read(frame);
      },
    };
  }

  /** A device of the control service: to set it up, or else to command it. */
  async connectDevice(peripheral: Peripheral, isConfig = false, retry = true) {
    if (isConfig) this.isSendCmdConfig = true;
    const device = deviceBehind(peripheral);
    if (this.isSendCmdConfig)
      await this.setUp(peripheral, this.configuring(peripheral), retry ? TRY_AGAIN : undefined);
    else if (device) await this.linkDevice(peripheral, device, retry);
  }

  /** A mesh device: makes it join the chosen gateway or, with `isAlone`, work without one. */
  async connectDeviceMesh(peripheral: Peripheral, isConfig = false, retry = true, isAlone = false) {
    if (isConfig) this.isSendCmdConfig = true;
    const dialogue = isAlone ? workingAlone(peripheral) : joining(peripheral);
    await this.setUp(peripheral, dialogue, retry ? TRY_AGAIN : undefined);
  }

  /**
   * LED drivers are set up one at a time, many of them in a batch. The one before is let go first, and so is
   * one of the batch that has been tried out: it is told its network when it has just been connected.
   */
  async connectDeviceDriverLed(
    peripheral: Peripheral,
    isConfig = false,
    retry = true,
    isBatch = false,
  ) {
    if (isConfig) this.isSendCmdConfig = true;
    for (const link of allLinks())
      if (
        link.id === peripheral.id
          ? isBatch
          : FunctionCustom.isTypeCommonDriverLed(getRootTypeByRootID(link.rootId))
      ) {
        link.close();
        await pause(PACE);
      }
    if (!this.isSendCmdConfig) return this.connectDevice(peripheral, false, false);
    forgetFailedLed(peripheral.id);
    const dialogue = this.configuring(peripheral);
    // On iOS those of a batch are told their network at once.
    const isToldAtOnce = isIos && isBatch;
    if (isToldAtOnce) dialogue.opening = () => ({ ...openSetUp(peripheral), first: undefined });
    const again = isBatch && retry ? TRY_LED_AGAIN : undefined;
    const isConnected = await this.setUp(peripheral, dialogue, again);
    const isLinked = !!linkTo(peripheral.id);
    // Not when it was let go for a newer connection, which would be dropped then.
    if (!isConnected && !isLinked) failedLeds.add(peripheral.id);
    else if (isConnected && isLinked && isToldAtOnce) {
      this.onChangeState(BluetoothConnections.STATE_CONNECTED);
    }
  }

  /** Speaks to a device that is being set up. Its network's password goes to no other link. */
  async sendCmdByRootId(text: string, rootId: string) {
    if (!mayUse()) return;
    const link = allLinks().find((one) => equalVal(one.rootId, rootId));
    try {
      if (!link) throw new Error(translate('bluetooth.notConnected'));
      await writeTo(link.id, controlPipe, ownKey(rootId).seal(text));
    } catch (error) {
      if (this.isSendCmdConfig) showSetUpError(new LinkError(ERROR_WRITE_BLE, error), rootId);
    }
  }
}

function showSetUpError({ code, message }: LinkError, id: string) {
  // A batch goes on with its next lamp, and tells in the end which ones have failed.
  if (FlagGlobalDriverLed.isRunningConfig) return;
  // While developers look at what is wrong with the services, this one must not cover it.
  const isHidden =
    code === ERROR_START_NOTIFICATION_MESH &&
    FlagGlobal.isDebugPreferBleServiceUuidErrorInConfigErrorScreen;
  if (!isHidden) navigationToErrorScreen(message, id);
}

const joining = (peripheral: Peripheral): Dialogue => ({
  opening: () => openJoin(peripheral),
  onFrame: (frame) => {
    const gateway = FlagGlobal.deviceGatewayConfig;
    if (gateway) appStore.dispatch(handlerResponseGateway(gateway, frame));
  },
});
const workingAlone = (peripheral: Peripheral): Dialogue => ({
  opening: openSensorSetUp,
  onFrame: (frame) => {
    // One answer registers it.
    linkTo(peripheral.id)?.close();
    FlagGlobalSensorWithoutHS.deviceSensorWithOutHSConfig = false;
    const found = { ...frame, deviceBle: peripheral, configWithoutHs: true };
    appStore.dispatch(handlerResponseGateway(FlagGlobal.deviceGatewayConfig, found));
  },
});

/** ids of the LED drivers that were given up */
const failedLeds = new Set<string>();
/** True when the LED driver had been given up. */
export const forgetFailedLed = (id: string): boolean => failedLeds.delete(id);
