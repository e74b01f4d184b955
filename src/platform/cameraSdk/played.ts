import type { CameraKey, CameraSteps } from './types';

/** What the simulator plays. On a phone the maker's own views ask the last three by themselves. */
export interface PlayedSteps extends CameraSteps {
  /** Gives an address that an image can show. */
  openAlarmPicture: { with: { camera: CameraKey; name: string }; gives: string };
  /** Six rows of eight parts of the picture: true where the camera watches. */
  getAlarmRegion: { with: CameraKey; gives: boolean[] };
  setAlarmRegion: { with: { camera: CameraKey; region: boolean[] }; gives: undefined };
}
