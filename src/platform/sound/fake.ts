import type { SoundComponent } from './types';

export const Sound: SoundComponent = () => null;
