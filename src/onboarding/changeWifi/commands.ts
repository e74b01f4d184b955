import type { DeviceRecord } from '../../app/records';
import { FunctionCustom } from '../../device/FunctionCustom';
import { userNumber } from '../../device/frames/DeviceCmd';
import { LanCmd } from '../../device/frames/LanCmd';
import { MQTTCommand } from '../../device/frames/MQTTCommand';
import { sendCommand } from '../../device/mqtt/send';
import { KestiRtc } from '../../switches/KestiRtc';

/** Asks the device which networks it sees; they come as `listWifiNear`. False for those that do not tell. */
export function askForNetworks(device: DeviceRecord): boolean {
  const { root_type: kind } = device;
  if (FunctionCustom.isTypeKestiRtc(kind))
    return sendCommand(device, KestiRtc.cmdGetListNearWifi(device));
  return FunctionCustom.isGatewaySupportWifi(kind) && sendCommand(device, LanCmd.cmdGetWifiNear());
}

/** Tells a device of the house another Wi-Fi. False when it cannot be told now. */
export const setWifi = (device: DeviceRecord, ssid: string, pass: string): boolean =>
  sendCommand(
    device,
    FunctionCustom.isGatewaySupportWifi(device.root_type)
      ? LanCmd.cmdSetWifi(ssid, pass)
      : MQTTCommand.cmdChangeWifi(device.root_type, ssid, pass, userNumber()),
  );
