import { useEffect, useEffectEvent } from 'react';
import type { SoundComponent } from './types';

export const Sound: SoundComponent = ({ uri, onFail }) => {
  const fail = useEffectEvent(onFail);
  useEffect(() => {
    const audio = new Audio(uri);
    let isWanted = true;
    audio.play().then(undefined, () => isWanted && fail());
    return () => {
      isWanted = false;
      audio.pause();
    };
  }, [uri]);
  return null;
};
