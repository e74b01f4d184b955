import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import type { DeviceRecord } from '../app/records';
import { appStore, useAppSelector } from '../app/store';
import { getDeviceById } from '../device/lookup';
import { askLamps } from './commands';
import { commandRootOf } from './ledNetwork';
import { setStateWaitInfoListLed } from './slices';

/** ms before a network is asked that has just come on screen, and in which it answers */
const SOON = 300;
const PATIENCE = 5000;

export type Lamps = 'asked' | 'answered' | 'silent' | 'lost';

/** Asks a network for its lamps whenever the screen comes to the front, and tells how far that is. */
export function useLampStates({ id }: DeviceRecord): Lamps {
  const waiting = useAppSelector((state) => state.dLed.isWaitGetInfoListLed);
  const [isLate, setLate] = useState(false);
  useFocusEffect(
    useCallback(() => {
      const root = commandRootOf(getDeviceById(id));
      if (!root) return;
      setLate(false);
      appStore.dispatch(setStateWaitInfoListLed(1));
      askLamps(root, SOON);
      const timer = setTimeout(() => setLate(true), PATIENCE);
      return () => clearTimeout(timer);
    }, [id]),
  );
  if (waiting === 2) return 'lost';
  if (waiting === 0) return 'answered';
  return isLate ? 'silent' : 'asked';
}
