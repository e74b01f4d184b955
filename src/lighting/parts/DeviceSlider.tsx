import { useEffect, useRef, useState } from 'react';
import { KEY_PERMISSION_CONTROL } from '../../app/constants/roles';
import type { DeviceRecord } from '../../app/records';
import { checkOnline } from '../../device/DeviceStatus';
import { checkAllowByPermission } from '../../device/rights';
import { SILENCE } from '../../device/silence';
import { type Light, mayTell } from '../commands';
import { useLook } from './DledSliderTopic';
import { LightSlider } from './LightSlider';

interface Followed {
  value: number | undefined;
  /** The finger moves. */
  onMove: (value: number) => void;
  /** The finger has let go: its value stays until the device reports, or is silent for too long. */
  onLetGo: (value: number) => void;
}

/** A value that follows the finger, and else what the device has reported. */
export function useFollowed(reported: number | undefined): Followed {
  const [known, setKnown] = useState(reported);
  const [wanted, setWanted] = useState<number>();
  if (reported !== known) {
    setKnown(reported);
    // Anything else is the answer to what was wanted before.
    if (reported === wanted) setWanted(undefined);
  }
  const patience = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(patience.current), []);
  const onMove = (value: number) => {
    clearTimeout(patience.current);
    setWanted(value);
  };
  return {
    value: wanted ?? reported,
    onMove,
    onLetGo: (value) => {
      onMove(value);
      patience.current = setTimeout(() => setWanted(undefined), SILENCE);
    },
  };
}

interface DeviceSliderProps {
  /** is told, and answers */
  device: DeviceRecord;
  light: Light;
  /** percent */
  followed: Followed;
  min?: number;
  onSet: (value: number) => void;
}

/** Sets the light of a device, which is told when the finger lets go. */
export function DeviceSlider({ device, light, followed, min, onSet }: DeviceSliderProps) {
  const look = useLook(light);
  const isAllowed = checkOnline(device) && checkAllowByPermission(device, KEY_PERMISSION_CONTROL);
  return (
    <LightSlider
      {...look}
      value={followed.value}
      minLimit={min}
      refuse={isAllowed ? undefined : () => void mayTell(device)}
      onChange={followed.onMove}
      onFinish={(value) => {
        followed.onLetGo(value);
        onSet(value);
      }}
    />
  );
}
