import { devices } from '../../app/drawings/devices';
import { signs } from '../../app/drawings/signs';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { spot } from '../../components/pictures/spot';

/** The large pictures of the set-up. */
export const pictures = {
  /** a device that waits, with its light blinking */
  waiting: spot(devices.touchSwitch, 'calm', 'calls'),
  gateway: ImageRegistry.imageConfigAnimation,
  saving: spot(signs.server, 'calm', 'bobs'),
  done: ImageRegistry.sucess,
  failed: ImageRegistry.configErrors,
  location: spot(signs.place, 'warning', 'bobs'),
  wifi: spot(signs.wifi4, 'calm', 'calls'),
};
