import type { Location } from './types';

export const location = {
  current: (options) =>
    new Promise((done, fail) =>
      navigator.geolocation.getCurrentPosition(
        ({ coords: { latitude, longitude } }) => done({ latitude, longitude }),
        fail,
        { enableHighAccuracy: true, ...options },
      ),
    ),
} satisfies Location;
