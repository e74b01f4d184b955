import { DLED_MIN_BRIGHTNESS } from '../../app/constants/lighting';
import type { DeviceRecord } from '../../app/records';
import { type Light, setLight } from '../commands';
import { DeviceSlider, useFollowed } from './DeviceSlider';

interface DledSliderProps {
  /** takes the commands */
  root: DeviceRecord;
  light: Light;
  /** one lamp; without it all lamps of the network follow */
  lamp?: DeviceRecord;
}

/** Sets the light of a lamp or of a whole network. */
export function DledSlider({ root, light, lamp }: DledSliderProps) {
  const followed = useFollowed((lamp ?? root)[light] as number | undefined);
  return (
    <DeviceSlider
      device={root}
      light={light}
      followed={followed}
      min={light === 'brightness' ? DLED_MIN_BRIGHTNESS : undefined}
      onSet={(value) => setLight(root, light, value, lamp)}
    />
  );
}
