import { ROOT_TYPE_RF_DOOR, ROOT_TYPE_RF_MOTION } from '../../app/constants/kinds';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import type { TextKey } from '../../app/texts/translate';
import { isSwitchTurnOn } from '../../device/state';

interface Detection {
  title: TextKey;
  icon: string;
  state: TextKey;
  /** The sensor's battery was low when it reported that all is well, and may be empty by now. */
  isOutdated: boolean;
}

/** True once a radio device has reported a low battery. Hubs can't tell when it's empty. */
export const isBatteryLow = ({ vlow }: DeviceRecord): boolean => equalVal(vlow, 1);

/** Describes what a radio sensor detects, for the screen of the door or room that it monitors. */
export function detectionOf(device: DeviceRecord): Detection | undefined {
  const isOn = isSwitchTurnOn(device);
  const isOutdated = !isOn && isBatteryLow(device);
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
