import type { Answer, Permission, Permissions } from './types';

// What the browser itself asks for; all else it has no lock on.
const names: Partial<Record<Permission, PermissionName>> = {
  ACCESS_FINE_LOCATION: 'geolocation',
  ACCESS_COARSE_LOCATION: 'geolocation',
  POST_NOTIFICATIONS: 'notifications',
  RECORD_AUDIO: 'microphone' as PermissionName,
  CAMERA: 'camera' as PermissionName,
};

const ask: Partial<Record<PermissionName | 'microphone' | 'camera', () => Promise<unknown>>> = {
  geolocation: () =>
    new Promise((done) => navigator.geolocation.getCurrentPosition(done, done, { timeout: 5000 })),
  notifications: () => Notification.requestPermission(),
  microphone: () => use({ audio: true }),
  camera: () => use({ video: true }),
};
// A browser that has no such device has nothing to refuse either.
const missing = new Set<string>();
const use = async (wanted: MediaStreamConstraints) => {
  const stream = await navigator.mediaDevices.getUserMedia(wanted);
  for (const track of stream.getTracks()) track.stop();
};

async function check(permission: Permission): Promise<Answer> {
  const name = names[permission];
  if (!name || missing.has(name)) return 'granted';
  const { state } = await navigator.permissions.query({ name });
  return state === 'granted' ? 'granted' : state === 'denied' ? 'blocked' : 'denied';
}

export const permissions = {
  check,
  async request(list, _rationale?) {
    const answers: Answer[] = [];
    for (const permission of list) {
      const name = names[permission];
      if (name && (await check(permission)) === 'denied')
        await ask[name]?.().catch((error) => {
          if (error?.name === 'NotFoundError') missing.add(name);
        });
      answers.push(await check(permission));
    }
    return answers;
  },
} satisfies Permissions;
