import {
  KEY_PERMISSION_CONTROL,
  KEY_PERMISSION_DO_CONDITION_COLLECTION,
} from '../../app/constants/roles';
import type { DeviceRecord } from '../../app/records';
import { extraOf } from '../../device/extraOf';
import { isOf } from '../../device/kinds';
import { checkAllowByPermission, isOwenDevice } from '../../device/rights';
import { scenesOf } from '../../device/scenes';

/** Something else leads it: an electricity meter in balance mode, or lamps. */
export const isLed = (device: DeviceRecord) => {
  const { reversal_elmeter, led_swv3 } = extraOf(device);
  return !!reversal_elmeter || !!led_swv3;
};

const canChoose = (device: DeviceRecord, from: 'actions' | 'conditions') => {
  const known = scenesOf(device)[from];
  return !!(known?.picker || known?.openPicker || known?.choices(device).length);
};

const isRadioRemote = isOf('radioRemote');
/**
 * Can a device be given orders by a scene, or by an automation? The server runs them for whoever presses: only those
 * who may command a device can put it there.
 */
export const isOfferedForAction = (device: DeviceRecord, isScene: boolean) =>
  !isLed(device) &&
  !(isScene && isRadioRemote(device.root_type)) &&
  canChoose(device, 'actions') &&
  scenesOf(device).actions?.isOffered !== false &&
  (isScene ? checkAllowByPermission(device, KEY_PERMISSION_CONTROL) : isOwenDevice(device));

/** Can an automation wait for something that the device reports? */
export const isOfferedForCondition = (device: DeviceRecord) =>
  !isLed(device) &&
  canChoose(device, 'conditions') &&
  checkAllowByPermission(device, KEY_PERMISSION_DO_CONDITION_COLLECTION);
