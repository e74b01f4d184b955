import type { ComponentType } from 'react';

export interface SoundProps {
  /** of a sound file; it may be the file itself, as a data address */
  uri: string;
  /** The phone cannot play it. */
  onFail: () => void;
}

/** Plays a sound once, from the moment it is mounted, and shows nothing. */
export type SoundComponent = ComponentType<SoundProps>;
