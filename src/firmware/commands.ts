import {
  TYPE_UPDATE_BLE_VIA_DFU,
  TYPE_UPDATE_ESP_IN_DETAIL_SCREEN,
} from '../app/constants/firmware';
import {
  GATEWAY_NEW_ESP_TYPE,
  ROOT_TYPE_GATEWAY_V2,
  ROOT_TYPE_KESTI_SWITCH,
  ROOT_TYPE_STAIR_SWITCH,
  ROOT_TYPE_STAIR_SWITCH_BLE_LINK,
  ROOT_TYPE_WALL_SWITCH,
} from '../app/constants/kinds';
import type { DeviceRecord } from '../app/records';
import { currentUser } from '../app/session';
import { BluetoothControlNew } from '../bluetooth/manager';
import { askForState } from '../device/askForState';
import { extraOf } from '../device/extraOf';
import { FunctionCustom } from '../device/FunctionCustom';
import { LanCmd } from '../device/frames/LanCmd';
import { MQTTCommand } from '../device/frames/MQTTCommand';
import { controlDeviceLan } from '../device/lan/connection';
import { isDeviceLan, isDeviceLanChild } from '../device/lan/gateway';
import { getDeviceListByRootID } from '../device/lookup';
import { MqttControlNew } from '../device/mqtt/send';
import { DoorCmd } from '../doors/commands';
import { GateCmd } from '../doors/GateCmd';
import { GateZovCmd } from '../doors/GateZovCmd';
import { DLedCmd } from '../lighting/DLedCmd';
import { commandRootOf } from '../lighting/ledNetwork';
import { StairCmd } from '../lighting/StairCmd';
import { HubLockCmd } from '../locks/hub/HubLockCmd';
import type { Chip } from './chips';

// The commands with which devices fetch new firmware by themselves, and tell which one they run.

/** Devices may know no encryption. */
export const replaceHttpsToHttp = (url: string) => url.replace(/^https:/, 'http:');

interface Order {
  /** who is told: the device itself, or who looks after it */
  to: DeviceRecord;
  command: string;
}

/** Wall switches from before this build know where to look, and take no address. */
const TAKES_ADDRESS = 2007;
const isFirstSwitch = ({ root_type: kind, version }: DeviceRecord) =>
  (kind === ROOT_TYPE_WALL_SWITCH || kind === ROOT_TYPE_KESTI_SWITCH) &&
  Number(version) < TAKES_ADDRESS;

/** Newer gateways are spoken to as their older sister. The record itself stays what it is. */
const asOlderGateway = (device: DeviceRecord) =>
  device.root_type === GATEWAY_NEW_ESP_TYPE
    ? { ...device, root_type: ROOT_TYPE_GATEWAY_V2 }
    : device;

function orderForLock(lock: DeviceRecord, url: string): Order | undefined {
  const [hub] = getDeviceListByRootID(extraOf(lock).hubId);
  return (
    hub && {
      // The hub hears them on the lock's own topic, under its own key.
      to: { ...hub, topicsub: lock.topicsub },
      command: HubLockCmd.getCmdSendUpdateLockChild(lock.root_id, url),
    }
  );
}

function orderForMain(device: DeviceRecord, url: string): Order | undefined {
  const { root_type: kind } = device;
  if (FunctionCustom.isTypeSlock(kind)) return orderForLock(device, url);
  if (isDeviceLan(kind)) {
    const to = asOlderGateway(device);
    return { to, command: LanCmd.cmdUpdateDeviceLan(to, url) };
  }
  if (FunctionCustom.isTypeDoor(kind))
    return { to: device, command: DoorCmd.updateSystem(device, url) };
  if (FunctionCustom.isTypeGate(kind))
    return { to: device, command: GateCmd.getCmdUpdateEsp(url, device) };
  if (FunctionCustom.isDriverLedChild(device)) {
    const to = commandRootOf(device);
    const { index = 0 } = extraOf(device);
    return to ? { to, command: DLedCmd.getCmdGetUpdateNodeChild(index, url, to) } : undefined;
  }
  if (isFirstSwitch(device))
    return { to: device, command: MQTTCommand.cmd_update_device_old(kind) };
  return { to: device, command: MQTTCommand.cmd_update_device(kind, url, currentUser()?.id ?? 0) };
}

function orderForSecond(device: DeviceRecord, url: string): Order {
  const { root_type: kind } = device;
  if (isDeviceLan(kind)) {
    const to = asOlderGateway(device);
    return { to, command: LanCmd.cmdUpdateDeviceBLeLan(to, url) };
  }
  if (FunctionCustom.isTypeDoor(kind))
    return { to: device, command: DoorCmd.updateBluetooth(device, url) };
  if (FunctionCustom.isTypeStair(kind))
    return { to: device, command: StairCmd.getCmdUpdateDevice(url) };
  const isMotor = FunctionCustom.isTypeGateZov(kind) || FunctionCustom.isTypeGateZovWifi(kind);
  return {
    to: device,
    command: (isMotor ? GateZovCmd : GateCmd).getCmdUpdateBle(url, device),
  };
}

/** Who has to be told what, so that a chip gets the firmware at an address. None where the phone writes it. */
export function orderFor(device: DeviceRecord, chip: Chip, address: string): Order | undefined {
  if ([TYPE_UPDATE_BLE_VIA_DFU, TYPE_UPDATE_ESP_IN_DETAIL_SCREEN].includes(chip.road)) return;
  const url = replaceHttpsToHttp(address);
  if (chip.part === 'linked') return { to: device, command: StairCmd.getCmdUpdateDeviceLink(url) };
  return chip.part === 'main' ? orderForMain(device, url) : orderForSecond(device, url);
}

/** Works without a gateway or a hub: only the phone hears it, when it is near. */
export const isHeardByPhoneAlone = (device: DeviceRecord) =>
  FunctionCustom.isTypeSlock(device.root_type) ? !extraOf(device).hubId : !!extraOf(device).noHS;

/** A stair switch tells what runs on those that it looks after, and whether it updates them. */
function askForLinked(device: DeviceRecord) {
  MqttControlNew.sendCmd(device, StairCmd.getCmdListDeviceLink());
  MqttControlNew.sendCmd(device, StairCmd.getCmdCheckUpdateDeviceLink());
}

/** Lets a device tell which firmware it runs; `image` names that of the chip in question. */
export function askForVersion(device: DeviceRecord, image?: string) {
  if (image === ROOT_TYPE_STAIR_SWITCH_BLE_LINK) askForLinked(device);
  else if (isHeardByPhoneAlone(device)) BluetoothControlNew.startFindAndConnect(device);
  else if (FunctionCustom.isDriverLedChild(device)) {
    const root = commandRootOf(device);
    const { index = 0 } = extraOf(device);
    if (root) MqttControlNew.sendCmd(root, DLedCmd.getCmdGetInfoLed(index, root));
  } else askForState([device]);
}

/** What the usual reports leave out of a device's firmware, for the page on which it is shown. */
export function askForFirmware(device: DeviceRecord) {
  if (device.root_type === ROOT_TYPE_STAIR_SWITCH) askForLinked(device);
  else if (FunctionCustom.isDriverLedChild(device)) askForVersion(device);
  else if (isDeviceLanChild(device.root_type))
    controlDeviceLan(device, LanCmd.cmdGetPercentUpdateDeviceLan());
}
