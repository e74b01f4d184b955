import type { DeviceRecord } from '../../app/records';
import { FunctionCustom } from '../../device/FunctionCustom';
import { familyOf } from '../../device/family';
import { userNumber } from '../../device/frames/DeviceCmd';
import { LanCmd } from '../../device/frames/LanCmd';
import { MQTTCommand } from '../../device/frames/MQTTCommand';
import { sendCommand } from '../../device/mqtt/send';

/** Devices that can be asked which networks they see. */
export const tellsNetworks = ({ root_type: kind }: DeviceRecord): boolean =>
  !!familyOf(kind)?.askNetworks || FunctionCustom.isGatewaySupportWifi(kind);

/** They come as `listWifiNear`. */
export const askForNetworks = (device: DeviceRecord) =>
  familyOf(device.root_type)?.askNetworks?.(device) ?? sendCommand(device, LanCmd.cmdGetWifiNear());

/** Tells a device of the house another Wi-Fi. False when it cannot be told now. */
export const setWifi = (device: DeviceRecord, ssid: string, pass: string): boolean =>
  sendCommand(
    device,
    FunctionCustom.isGatewaySupportWifi(device.root_type)
      ? LanCmd.cmdSetWifi(ssid, pass)
      : MQTTCommand.cmdChangeWifi(device.root_type, ssid, pass, userNumber()),
  );
