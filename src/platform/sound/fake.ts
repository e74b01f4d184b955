import type { SoundComponent } from './types';

/** Plays nothing. */
export const Sound: SoundComponent = () => null;
