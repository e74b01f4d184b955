import { useEffect, useEffectEvent } from 'react';
import type { DeviceRecord } from '../app/records';
import { useAppSelector } from '../app/store';
import { transmitterOf } from './transmitters';
import { useListening } from './useListening';

/** Makes a hub learn the code of a key from the original remote. Stops after the first code. */
export function useLearning(device: DeviceRecord, onLearn: (code: string) => void) {
  const hub = transmitterOf(device);
  const code = useAppSelector(hub.learned);
  const listening = useListening(device, {
    begin: hub.learn(device),
    end: hub.stop?.(device),
    clear: hub.setLearned(null),
  });

  const accept = useEffectEvent((learned: string) => {
    if (listening.step !== 'listening') return;
    listening.stop();
    onLearn(learned);
  });
  useEffect(() => {
    if (code) accept(code);
  }, [code]);

  return listening;
}
