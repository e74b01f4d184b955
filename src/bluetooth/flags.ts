import { isIos } from '../app/helpers/phone';
import type { DeviceRecord } from '../app/records';

const ANDROID_12 = 31;

/** What the whole app knows of the phone's Bluetooth and of running set-ups. Never saved. */
export class CommonDataStatic {
  /** the exact position may be used, without which Android reports no peripherals */
  static isLocationAndBleOk = false;
  /** Android's permissions for devices nearby, which exist from Android 12 on */
  static isBluetoothConnectPermissionAllow = false;
  static androidAPILevel = 1;
  static isBleTurnOn = false;

  static isConfiguring = false;
  static isConfiguringDeviceGateway = false;
  static gatewayPedingConfig: DeviceRecord | null = null;
  static numberDevicesVornPendingConfig = 0;
  /** the update of a door's Bluetooth part that waits for the door */
  static dfuClass: { start(noFilter: boolean): void } | null = null;

  /** May the app use Bluetooth? */
  static isLocationAndBleOkFun(): boolean {
    if (isIos) return true;
    const mayConnect =
      CommonDataStatic.androidAPILevel < ANDROID_12 ||
      CommonDataStatic.isBluetoothConnectPermissionAllow;
    return CommonDataStatic.isLocationAndBleOk && mayConnect;
  }
}
