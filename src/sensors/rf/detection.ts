import {
  ROOT_TYPE_RF_DOOR,
  ROOT_TYPE_RF_MOTION,
  ROOT_TYPE_RF_SMOKE,
} from '../../app/constants/kinds';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import type { TextKey } from '../../app/texts/translate';
import { isSwitchTurnOn } from '../../device/records/state';

interface Detection {
  title: TextKey;
  icon: string;
  state: TextKey;
  /** The sensor's battery was low when it reported that all is well, and may be empty by now. */
  isOutdated: boolean;
}

/** What a radio device has reported last, for comparison. */
export const reportedStateOf = ({ root_type, smoke, value }: DeviceRecord): string =>
  String(root_type === ROOT_TYPE_RF_SMOKE ? smoke : value);

/**
 * True if the last thing that a radio device has reported is a low battery. It may be empty by now: hubs can't tell.
 */
export const isStateOutdated = (device: DeviceRecord): boolean =>
  equalVal(device.vlow, 1) && device.stateAtLowBattery === reportedStateOf(device);

/**
 * True once a radio device has reported a low battery. While the app was closed, the battery may have been replaced, so
 * an earlier warning only counts until the device reports its state again.
 */
export const isBatteryLow = (device: DeviceRecord): boolean =>
  equalVal(device.vlow, 1) && (!!device.isLowBatteryNew || isStateOutdated(device));

/** Describes what a radio sensor detects, for the screen of the door or room that it monitors. */
export function detectionOf(device: DeviceRecord): Detection | undefined {
  const isOn = isSwitchTurnOn(device);
  const isOutdated = !isOn && isStateOutdated(device);
  switch (device.root_type) {
    case ROOT_TYPE_RF_DOOR:
      return {
        title: 'ocsSensor.status',
        icon: isOn ? 'door-open' : 'door-closed',
        state: isOn ? 'ocsSensor.open' : 'ocsSensor.close',
        isOutdated,
      };
    case ROOT_TYPE_RF_MOTION:
      return {
        title: 'mosSensor.status',
        icon: 'motion-sensor',
        state: isOn ? 'mosSensor.motion' : 'mosSensor.noMotion',
        isOutdated,
      };
  }
}
