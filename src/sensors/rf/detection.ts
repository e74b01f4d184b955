import { ROOT_TYPE_RF_DOOR, ROOT_TYPE_RF_MOTION } from '../../app/constants/kinds';
import type { DeviceRecord } from '../../app/records';
import type { TextKey } from '../../app/texts/translate';
import { isSwitchTurnOn } from '../../device/state';

interface Detection {
  title: TextKey;
  icon: string;
  state: TextKey;
}

/** Describes what a radio sensor detects, for the screen of the door or room that it monitors. */
export function detectionOf(device: DeviceRecord): Detection | undefined {
  const isOn = isSwitchTurnOn(device);
  switch (device.root_type) {
    case ROOT_TYPE_RF_DOOR:
      return {
        title: 'ocsSensor.status',
        icon: isOn ? 'door-open' : 'door-closed',
        state: isOn ? 'ocsSensor.open' : 'ocsSensor.close',
      };
    case ROOT_TYPE_RF_MOTION:
      return {
        title: 'mosSensor.status',
        icon: 'motion-sensor',
        state: isOn ? 'mosSensor.motion' : 'mosSensor.noMotion',
      };
  }
}
