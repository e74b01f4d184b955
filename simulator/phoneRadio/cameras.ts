import type { PlayedSteps } from '../../src/platform/cameraSdk/played';
import type {
  CameraActs,
  CameraKey,
  CameraSdkDevice,
  CameraSettings,
  CameraView,
  FailureReason,
} from '../../src/platform/cameraSdk/types';
import type { VideoWanted } from '../../src/platform/radio/types';
import { clock } from '../devices/cameraPicture';
import {
  type Camera,
  isCloudCamera,
  isStreamCamera,
  picturesOf,
  recordingAt,
  recordingsOf,
  secondsOf,
  shotOf,
  turn,
} from '../devices/cameras';
import type { Device } from '../devices/device';
import type { Radio } from '.';

/** ms */
const ANSWERS = 150;
const LATE = 4000;
const GIVES_UP = 1800;
const PICTURE_EVERY = 200;
const TURNS_EVERY = 100;
const LEARNS = 1200;
const JOINS = 1500;
const SEARCHES_EVERY = 600;

/** code of a sound that somebody has recorded himself */
const OWN_SOUND = 555;

const after = (ms: number) => new Promise<void>((ready) => setTimeout(ready, ms));

class Failure extends Error {
  constructor(readonly reason: FailureReason) {
    super(reason);
  }
}

/** What the SDK reaches: the cameras of the simulated house, and the accounts of their cloud. */
export interface CameraWorld {
  devices: () => Iterable<Device>;
  /** passwords by the names of the accounts */
  accounts: () => ReadonlyMap<string, { password: string }>;
}

/** The camera that a key opens. */
const cloudCameras = ({ devices }: CameraWorld) => [...devices()].filter(isCloudCamera);

async function reach(world: CameraWorld, { uuid, password }: CameraKey): Promise<Camera> {
  const camera = cloudCameras(world).find(({ id }) => id === uuid);
  if (!camera?.state.isJoined || camera.mood === 'silent') {
    await after(GIVES_UP);
    throw new Failure('offline');
  }
  await after(camera.mood === 'late' ? LATE : ANSWERS);
  if (camera.state.password !== password) throw new Failure('password');
  return camera;
}

const describe = ({ id, state }: Camera): CameraSdkDevice => ({
  devSn: id,
  devName: state.hotspot || 'IPC',
  devTypeRN: 24,
});
const inLan = (world: CameraWorld) =>
  cloudCameras(world).filter(({ state, mood }) => state.isJoined && mood !== 'silent');

function join({ state }: Camera, SSID: string) {
  state.isJoined = true;
  state.settings = { ...state.settings, wifi: { SSID }, signal: 84 };
}

const now = () => secondsOf(new Date());

/** "/idea0/07.03.20[M][@1][0].jpg", as the cameras name them */
const pictureName = (seconds: number) =>
  `/idea0/${clock(seconds).replaceAll(':', '.')}[M][@1][0].jpg`;
const pictureNamed = (camera: Camera, name: string) => {
  const [hours = 0, minutes = 0, seconds = 0] = name.slice(7, 15).split('.').map(Number);
  return shotOf(camera, hours * 3600 + minutes * 60 + seconds, '', true);
};

/** A picture that the phone keeps. */
class Saved {
  constructor(
    readonly name: string,
    readonly picture: string,
  ) {}
}

type Steps = {
  [S in keyof PlayedSteps]: (
    given: PlayedSteps[S]['with'],
    world: CameraWorld,
  ) => Promise<PlayedSteps[S]['gives'] | Saved>;
};

const steps: Steps = {
  async signIn({ name, password }, { accounts }) {
    await after(ANSWERS);
    if (accounts().get(name)?.password !== password) throw new Failure('password');
    return `camera-cloud-${name}`;
  },
  signOut: async () => {},
  addShared: async () => {},
  async reset(key, world) {
    (await reach(world, key)).state.password = '';
  },
  reload: async () => {},
  async setPassword({ camera, password }, world) {
    (await reach(world, camera)).state.password = password;
  },
  read: async ({ camera, setting }, world) => (await reach(world, camera)).state.settings[setting],
  async write({ camera, setting, value }, world) {
    const { state } = await reach(world, camera);
    state.settings = { ...state.settings, [setting]: value } as CameraSettings;
  },

  async savePicture(key, world) {
    const { state } = await reach(world, key);
    return new Saved(`camera ${clock(now())}.svg`, state.shown);
  },
  async getRecordings({ camera, day }, world) {
    await reach(world, camera);
    return recordingsOf(day).map(({ recData, start, end, isAlarm }) => ({
      ...{ recData, isAlarm },
      ...{ mFileBeginTime: clock(start), mFileEndTime: clock(end) },
    }));
  },
  async saveRecording({ camera, recData, name }, world) {
    const { start, isAlarm } = recordingAt(recData);
    const found = await reach(world, camera);
    await after(GIVES_UP);
    return new Saved(`${name} ${clock(start)}.svg`, shotOf(found, start, 'REC', isAlarm));
  },
  async getAlarmPictures({ camera, day }, world) {
    await reach(world, camera);
    return picturesOf(day).map((seconds) => ({
      mFileName: pictureName(seconds),
      mFileBeginTime: clock(seconds),
      mFileEndTime: clock(seconds),
      mFileEndDate: day,
    }));
  },
  async openAlarmPicture({ camera, name }, world) {
    const picture = pictureNamed(await reach(world, camera), name);
    return `data:image/svg+xml,${encodeURIComponent(picture)}`;
  },
  async saveAlarmPicture({ camera, name }, world) {
    return new Saved(`${name.slice(7, 15)}.svg`, pictureNamed(await reach(world, camera), name));
  },

  getAlarmRegion: async (key, world) => (await reach(world, key)).state.region,
  async setAlarmRegion({ camera, region }, world) {
    (await reach(world, camera)).state.region = region;
  },

  async openInLan({ devSn }, world) {
    await after(ANSWERS);
    const camera = inLan(world).find(({ id }) => id === devSn);
    if (!camera) throw new Failure('offline');
    return describe(camera);
  },
  async sendWifi({ wifiName }, world) {
    const camera = cloudCameras(world).find(({ state }) => state.hasPhone);
    if (!camera) throw new Failure('offline');
    await after(ANSWERS);
    join(camera, wifiName);
  },

  playSound: async () => {},
  forgetSound: async () => {},
  async uploadSound(key, world) {
    const { state } = await reach(world, key);
    state.settings = { ...state.settings, alarmSound: OWN_SOUND };
  },
};

/** Each gives what ends it. */
type Acts = {
  [A in keyof CameraActs]: (
    given: CameraActs[A]['with'],
    tell: (news: CameraActs[A]['tells']) => void,
    world: CameraWorld,
  ) => Promise<() => void>;
};

const acts: Acts = {
  async followStates(_, tell, world) {
    const timers = cloudCameras(world).map(({ id, mood }) =>
      setTimeout(
        () => tell([{ uuid: id, isOnline: mood !== 'silent' }]),
        mood === 'late' ? LATE : ANSWERS,
      ),
    );
    return () => timers.forEach(clearTimeout);
  },
  async turn({ camera, way }, _, world) {
    const found = await reach(world, camera);
    const timer = setInterval(() => turn(found, way), TURNS_EVERY);
    return () => clearInterval(timer);
  },
  recordSound: async () => () => {},
  async broadcastWifi({ wifiName, cameraPassword }, tell, world) {
    const timer = setTimeout(() => {
      for (const camera of cloudCameras(world).filter(({ state }) => !state.isJoined)) {
        join(camera, wifiName);
        camera.state.password = cameraPassword;
        tell(describe(camera));
      }
    }, JOINS);
    return () => clearTimeout(timer);
  },
  async searchLan(_, tell, world) {
    const timer = setInterval(() => tell(inLan(world).map(describe)), SEARCHES_EVERY);
    return () => clearInterval(timer);
  },
  async readHotspot(_, tell, world) {
    const timer = setInterval(() => {
      if (cloudCameras(world).some(({ state }) => state.hasPhone))
        tell(['Lan home', 'Neighbours'].map((SSID, index) => ({ SSID, index })));
    }, SEARCHES_EVERY);
    return () => clearInterval(timer);
  },
  async setPosition(key, tell, world) {
    const { state } = await reach(world, key);
    tell({ isTracking: state.settings.isTracking });
    const timer = setTimeout(() => {
      state.settings = { ...state.settings, isTracking: true };
      tell({ isTracking: true });
    }, LEARNS);
    return () => clearTimeout(timer);
  },
};

/** The camera maker's SDK in a phone. */
export const camerasRadio =
  (world: CameraWorld): Radio<'cameras'> =>
  ({ does, with: given }, tell) => {
    const fail = (error: unknown) =>
      tell.event({ is: 'failed', reason: error instanceof Failure ? error.reason : 'refused' });
    if (does in steps) {
      const done = steps[does as 'read'](given as never, world) as Promise<unknown>;
      done.then(
        (result) =>
          tell.event(result instanceof Saved ? { is: 'saved', ...result } : { is: 'done', result }),
        fail,
      );
      return { close: () => {} };
    }
    const begun = acts[does as 'turn'](
      given as never,
      (value) => tell.event({ is: 'part', value }),
      world,
    );
    begun.catch(fail);
    return { close: () => void begun.then((end) => end()).catch(() => {}) };
  };

/** The camera behind an address such as "rtsp://admin:secret@garage.local:554". */
const atAddress = ({ devices }: CameraWorld, address: string) =>
  [...devices()]
    .filter(isStreamCamera)
    .find(({ state, mood }) => state.address === address && mood !== 'silent');

/** Sends what a camera sees, until nobody looks any more. */
export const videoRadio =
  (world: CameraWorld): Radio<'video'> =>
  (first, tell) => {
    let wanted: VideoWanted = first;
    let begun = Date.now();
    let timer: NodeJS.Timeout | undefined;
    let isOver = false;
    const end = (reason?: FailureReason) => {
      isOver = true;
      clearInterval(timer);
      if (reason) tell.close(reason);
    };

    function show(camera: Camera) {
      if (camera.mood === 'silent') return end('offline');
      if ('address' in wanted) return tell.event(shotOf(camera, now(), ''));
      if (wanted.isTalk) camera.state.talks.push(Date.now());
      camera.state.shown = shotBy(camera, wanted);
      tell.event(camera.state.shown);
    }

    function shotBy(camera: Camera, { isHD, recording }: CameraView) {
      if (!recording) return shotOf(camera, now(), isHD ? 'HD' : 'SD');
      const { start, isAlarm } = recordingAt(recording.recData);
      const seconds = start + recording.from + (Date.now() - begun) / 1000;
      return shotOf(camera, seconds, 'REC', isAlarm);
    }

    async function start() {
      let camera: Camera | undefined;
      if ('address' in first) {
        await after(ANSWERS);
        camera = atAddress(world, first.address);
        if (!camera) throw new Failure('offline');
      } else camera = await reach(world, first.camera);
      if (isOver) return;
      const found = camera;
      show(found);
      timer = setInterval(() => show(found), PICTURE_EVERY);
    }
    start().catch(({ reason }: Failure) => isOver || end(reason));
    return {
      send(next) {
        const playing = (one: VideoWanted) => JSON.stringify('camera' in one && one.recording);
        if (playing(next) !== playing(wanted)) begun = Date.now();
        wanted = next;
      },
      close: () => end(),
    };
  };
