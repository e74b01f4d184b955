import {
  OCS_WIFI_TURN_OFF_BATTERY_SAVE,
  OCS_WIFI_TURN_OFF_BUZZ,
  OCS_WIFI_TURN_ON_BATTERY_SAVE,
  OCS_WIFI_TURN_ON_BUZZ,
} from '../../app/constants/sensors';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { changeRootExtra, rootExtraOf } from '../../device/rootExtra';

/**
 * A Wi-Fi door sensor saves its battery while a switch near it takes what it says: only then it need not wake the
 * cloud, and does not ring itself.
 */
export const isSaving = (sensor: DeviceRecord) =>
  equalVal(rootExtraOf(sensor).wf_m, OCS_WIFI_TURN_ON_BATTERY_SAVE);

/** Root ids of the switches that take what it says. */
export const listenersOf = (sensor: DeviceRecord) =>
  (rootExtraOf(sensor).listIdSwitch ?? []) as string[];

export const setSaving = (sensor: DeviceRecord, isOn: boolean) =>
  changeRootExtra(sensor, {
    wf_m: isOn ? OCS_WIFI_TURN_ON_BATTERY_SAVE : OCS_WIFI_TURN_OFF_BATTERY_SAVE,
    buzz: isOn ? OCS_WIFI_TURN_OFF_BUZZ : OCS_WIFI_TURN_ON_BUZZ,
  });

/** A switch takes what the sensor says from now on. */
export async function updateRootExtraSensor(sensor: DeviceRecord, { root_id }: DeviceRecord) {
  await changeRootExtra(sensor, {
    listIdSwitch: [...new Set([...listenersOf(sensor), root_id])],
  });
  await setSaving(sensor, true);
}

/** It no longer does. Without any switch an opened door would go unnoticed: the sensor speaks for itself again. */
export async function forgetListener(sensor: DeviceRecord, rootId: string) {
  const others = listenersOf(sensor).filter((id) => id !== rootId);
  await changeRootExtra(sensor, { listIdSwitch: others });
  if (others.length === 0 && isSaving(sensor)) await setSaving(sensor, false);
}
