import {
  TYPE_UPDATE_BLE_VIA_DFU,
  TYPE_UPDATE_ESP_IN_DETAIL_SCREEN,
} from '../app/constants/firmware';
import { GATEWAY_NEW_ESP_TYPE, ROOT_TYPE_GATEWAY_V2 } from '../app/constants/kinds';
import type { DeviceRecord } from '../app/records';
import { currentUser } from '../app/session';
import { BluetoothControlNew } from '../bluetooth/manager';
import { askForState } from '../device/askForState';
import { extraOf } from '../device/extraOf';
import { FunctionCustom } from '../device/FunctionCustom';
import { type FirmwareOrder, type FirmwarePart, familyOf } from '../device/family';
import { LanCmd } from '../device/frames/LanCmd';
import { MQTTCommand } from '../device/frames/MQTTCommand';
import { kindOf } from '../device/kinds';
import { controlDeviceLan } from '../device/lan/connection';
import { isDeviceLan, isDeviceLanChild } from '../device/lan/gateway';
import { type Chip, isHeardByHub } from './chips';

// The commands with which devices fetch new firmware by themselves, and tell which one they run.

/** Devices may know no encryption. */
export const replaceHttpsToHttp = (url: string) => url.replace(/^https:/, 'http:');

/** The first switches know where to look, and take no address. */
const isFirstSwitch = ({ root_type: kind, version }: DeviceRecord) =>
  Number(version) < (kindOf(kind)?.firmware?.takesAddressFrom ?? 0);

/** Newer gateways are spoken to as their older sister. The record itself stays what it is. */
const asOlderGateway = (device: DeviceRecord) =>
  device.root_type === GATEWAY_NEW_ESP_TYPE
    ? { ...device, root_type: ROOT_TYPE_GATEWAY_V2 }
    : device;

type GiveOrder = (device: DeviceRecord, url: string) => FirmwareOrder | undefined;

const forMain: GiveOrder = (device, url) => {
  const { root_type: kind } = device;
  const command = isFirstSwitch(device)
    ? MQTTCommand.cmd_update_device_old(kind)
    : MQTTCommand.cmd_update_device(kind, url, currentUser()?.id ?? 0);
  return { to: device, command };
};

/** Behind a gateway, or a gateway itself. */
const inHouse: { [part in FirmwarePart]?: GiveOrder } = {
  main: (device, url) => {
    const to = asOlderGateway(device);
    return { to, command: LanCmd.cmdUpdateDeviceLan(to, url) };
  },
  second: (device, url) => {
    const to = asOlderGateway(device);
    return { to, command: LanCmd.cmdUpdateDeviceBLeLan(to, url) };
  },
};

/** Who has to be told what, so that a chip gets the firmware at an address. None where the phone writes it. */
export function orderFor(
  device: DeviceRecord,
  { road, part }: Chip,
  address: string,
): FirmwareOrder | undefined {
  if ([TYPE_UPDATE_BLE_VIA_DFU, TYPE_UPDATE_ESP_IN_DETAIL_SCREEN].includes(road)) return;
  const { root_type: kind } = device;
  const orders = isDeviceLan(kind) ? inHouse : familyOf(kind)?.firmware?.orders;
  const give = orders?.[part] ?? (part === 'main' ? forMain : undefined);
  return give?.(device, replaceHttpsToHttp(address));
}

/** Works without a gateway or a hub: only the phone hears it, when it is near. */
export const isHeardByPhoneAlone = (device: DeviceRecord) =>
  FunctionCustom.isTypeSlock(device.root_type) ? !isHeardByHub(device) : !!extraOf(device).noHS;

const askForMore = (device: DeviceRecord) =>
  familyOf(device.root_type)?.firmware?.askMore?.(device);

/** Lets a device tell which firmware it runs; `image` names that of the chip in question. */
export function askForVersion(device: DeviceRecord, image?: string) {
  const { linked } = kindOf(device.root_type)?.firmware ?? {};
  if ((image && image === linked) || FunctionCustom.isDriverLedChild(device)) askForMore(device);
  else if (isHeardByPhoneAlone(device)) BluetoothControlNew.startFindAndConnect(device);
  else askForState([device]);
}

/** What the usual reports leave out of a device's firmware, for the page on which it is shown. */
export function askForFirmware(device: DeviceRecord) {
  askForMore(device);
  if (isDeviceLanChild(device.root_type))
    controlDeviceLan(device, LanCmd.cmdGetPercentUpdateDeviceLan());
}
