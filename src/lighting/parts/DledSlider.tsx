import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DLED_MIN_BRIGHTNESS } from '../../app/constants/lighting';
import { KEY_PERMISSION_CONTROL } from '../../app/constants/roles';
import type { DeviceRecord } from '../../app/records';
import { Touch } from '../../components/Touch';
import { checkOnline } from '../../device/DeviceStatus';
import { checkAllowByPermission } from '../../device/rights';
import { SILENCE } from '../../device/silence';
import { type Light, mayTell, setLight } from '../commands';
import { useLook } from './DledSliderTopic';
import { LightSlider } from './LightSlider';

interface DledSliderProps {
  /** takes the commands */
  root: DeviceRecord;
  light: Light;
  /** one lamp of the network; without it all of them are set */
  lamp?: DeviceRecord;
}

/**
 * Sets the light of a lamp or a network. The value follows the finger; the lamp is told when it is let go, and
 * what it then reports is shown.
 */
export function DledSlider({ root, light, lamp }: DledSliderProps) {
  const look = useLook(light);
  const reported = (lamp ?? root)[light] as number | undefined;
  const [known, setKnown] = useState(reported);
  /** what the finger has set, until the lamp reports */
  const [wanted, setWanted] = useState<number>();
  if (reported !== known) {
    setKnown(reported);
    setWanted(undefined);
  }
  const patience = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(patience.current), []);

  const isAllowed = checkOnline(root) && checkAllowByPermission(root, KEY_PERMISSION_CONTROL);
  return (
    <View style={!isAllowed && styles.locked}>
      <LightSlider
        {...look}
        value={wanted ?? reported}
        minLimit={light === 'brightness' ? DLED_MIN_BRIGHTNESS : undefined}
        onChange={(value) => {
          clearTimeout(patience.current);
          setWanted(value);
        }}
        onFinish={(value) => {
          setWanted(value);
          setLight(root, light, value, lamp);
          patience.current = setTimeout(() => setWanted(undefined), SILENCE);
        }}
      />
      {isAllowed ? null : (
        <Touch aria-label={look.label} onPressIn={() => mayTell(root)} style={styles.cover} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  locked: { opacity: 0.5 },
  cover: StyleSheet.absoluteFill,
});
