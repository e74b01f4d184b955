import { isIos } from '../app/helpers/phone';
import { permissions } from '../platform/permissions';
import type { Permission } from '../platform/permissions/types';
import { phoneInfo } from '../platform/phoneInfo';
import { CommonDataStatic } from './flags';
import { BluetoothControlNew } from './manager';

const isGranted = async (permission: Permission) =>
  (await permissions.check(permission).catch(() => undefined)) === 'granted';

/** The app may use Bluetooth from now on: the manager begins to listen, once. */
export function allowBluetooth() {
  CommonDataStatic.isLocationAndBleOk = true;
  if (CommonDataStatic.isWasSetIsLocationAndBleOk) return;
  CommonDataStatic.isWasSetIsLocationAndBleOk = true;
  BluetoothControlNew.registerEventListener();
}

/** Looks what the person has allowed by now. Nobody is asked. */
export async function readGrants() {
  if (isIos) return allowBluetooth();
  CommonDataStatic.androidAPILevel = phoneInfo.apiLevel;
  const [mayConnect, ...mayLocate] = await Promise.all(
    (['BLUETOOTH_CONNECT', 'ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION'] as const).map(
      isGranted,
    ),
  );
  CommonDataStatic.isBluetoothConnectPermissionAllow = mayConnect ?? false;
  if (mayLocate.every(Boolean)) allowBluetooth();
}
