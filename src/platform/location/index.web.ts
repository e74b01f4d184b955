import type { Location } from './types';

export const location = {
  isOn: async () => true,
  onChange(listener) {
    listener(true);
    return () => {};
  },
  current: (options) =>
    new Promise((done, fail) =>
      navigator.geolocation.getCurrentPosition(
        ({ coords: { latitude, longitude } }) => done({ latitude, longitude }),
        fail,
        { enableHighAccuracy: true, ...options },
      ),
    ),
} satisfies Location;
