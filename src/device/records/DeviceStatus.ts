import type { DeviceRecord } from '../../app/records';

/** Values of a record's `status`, and of `value` for a channel that can be switched. */
export class DeviceStatus {
  static readonly DEVICE_ONLINE_LAST_VER_ESP = 1;
  static readonly DEVICE_OFFLINE = 2;
  static readonly DEVICE_REQUITE_UPDATE_ESP = 3;
  static readonly DEVICE_UPDATING = 4;
  static readonly DEVICE_NEW_VERSION_ESP = 5;
  static readonly DEVICE_NEW_VERSION_BLE = 6;
  static readonly DEVICE_REQUITE_UPDATE_BLE = 7;
  static readonly DEVICE_SWITCH_TURN_VALUE_ON = 'on';
  static readonly DEVICE_SWITCH_TURN_VALUE_OFF = 'off';
}

const online: readonly unknown[] = [
  DeviceStatus.DEVICE_ONLINE_LAST_VER_ESP,
  DeviceStatus.DEVICE_REQUITE_UPDATE_ESP,
  DeviceStatus.DEVICE_NEW_VERSION_ESP,
  DeviceStatus.DEVICE_NEW_VERSION_BLE,
  DeviceStatus.DEVICE_REQUITE_UPDATE_BLE,
];

/** Devices that are being updated don't count as online, since they accept no commands. */
export const checkOnline = (device: Pick<DeviceRecord, 'status'> | null | undefined): boolean =>
  online.includes(device?.status);
