import { flashMessageShowError } from '../app/flash';
import { isIos } from '../app/helpers/phone';
import { requestLocationPermission } from '../app/permissions';
import { type TextKey, translate } from '../app/texts/translate';
import { ownModules } from '../platform/ownModules';
import { permissions } from '../platform/permissions';
import type { Permission } from '../platform/permissions/types';
import { phoneInfo } from '../platform/phoneInfo';
import { CommonDataStatic } from './flags';

const isGranted = async (permission: Permission) =>
  (await permissions.check(permission).catch(() => undefined)) === 'granted';

/** Looks what the person has allowed by now. Nobody is asked. */
export async function readGrants() {
  if (isIos) return;
  CommonDataStatic.androidAPILevel = phoneInfo.apiLevel;
  const areGranted = async (...list: Permission[]) =>
    (await Promise.all(list.map(isGranted))).every(Boolean);
  [CommonDataStatic.isBluetoothConnectPermissionAllow, CommonDataStatic.isLocationAndBleOk] =
    await Promise.all([
      areGranted('BLUETOOTH_SCAN', 'BLUETOOTH_CONNECT'),
      areGranted('ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION'),
    ]);
}

/** Asks for what is missing. False when the person wants no devices nearby. */
export async function askForBluetooth(): Promise<boolean> {
  if (isIos) return true;
  try {
    await ownModules.requestPermissionBluetooth();
  } catch {
    return false;
  }
  // Without the position Android reports no peripherals.
  await new Promise(requestLocationPermission);
  return mayLookAround();
}

/** What the person has still to allow. */
export const whatIsMissing = (): TextKey =>
  CommonDataStatic.isLocationAndBleOk ? 'door.permissionNearDevice' : 'bluetooth.needsLocation';
export const tellWhatIsMissing = () => flashMessageShowError(translate(whatIsMissing()));

/** Whether devices nearby can be looked for without a question to the person. */
export async function mayLookAround(): Promise<boolean> {
  await readGrants();
  return isIos || CommonDataStatic.isLocationAndBleOkFun();
}
