import type { BeginCall, CameraNews } from './steps';
import {
  type CameraActs,
  CameraFailure,
  type CameraKey,
  type CameraSdkDevice,
  type CameraSettings,
  type CameraSteps,
} from './types';

// The app's own native camera modules, which wrap the maker's SDK. They are bound to a camera by its serial number,
// and answer by named events whose payload is a text, records as JSON.

export interface CameraModule {
  addListener(event: string, listener: (payload: unknown) => void): { remove(): void };
}
export type FindModule = (name: string) => CameraModule | null | undefined;

type Call = [module: string, operation: string, ...given: unknown[]];

interface Question {
  calls: readonly Call[];
  /** module and event; without one the camera confirms nothing */
  answer?: readonly [module: string, event: string];
  /** What the payload says; `undefined`: it belongs to another question. */
  read?: (payload: string) => unknown;
}

/** ms for an answer; the modules themselves wait for ever */
const PATIENCE = 15_000;
/** ms in which the cameras of an account tell one by one how they are */
const ROUND = 3000;

const json = (text: string) => JSON.parse(text);
const isYes = (text: string) => text === 'true';
/** An answer that is no text of a record tells whether the camera did it. */
const done = (text: string) => {
  if (text === 'false' || text === '0') throw new CameraFailure('refused');
  return true;
};

const alarm = (uuid: string): Call[] => [
  ['CameraMotionAlarm', 'initFunction'],
  ['CameraMotionAlarm', 'getDeviceAlarmDetectConfig', uuid],
];
const onAlarm = ['CameraMotionAlarm', 'onDeviceCameraDetectMotion'] as const;
const onWeek = ['CameraMotionAlarm', 'onDeviceCameraDetectMotionEvent'] as const;
const register = (module: string, uuid: string): Call[] => [
  [module, 'registerEvent'],
  [module, 'initFunction', uuid],
];
const configOf = (uuid: string): Call[] => [['CameraDeviceConfig', 'requestDeviceConfig', uuid]];

/** How each setting is read. Those that are missing have no module. */
const readings: { [S in keyof CameraSettings]?: (uuid: string) => Question } = {
  storage: (uuid) => ({
    calls: configOf(uuid),
    answer: ['CameraStorage', 'onDeviceGetConfigSuccess'],
    read: json,
  }),
  system: (uuid) => ({
    calls: [['CameraDeviceInformation', 'requestDeviceInformation', uuid]],
    answer: ['CameraInformation', 'onDeviceGetSysInfoSuccess'],
    read: json,
  }),
  isFlipped: (uuid) => ({
    calls: configOf(uuid),
    answer: ['ControlCamera', 'onDeviceFlipSuccess'],
    read: isYes,
  }),
  isMirrored: (uuid) => ({
    calls: configOf(uuid),
    answer: ['ControlCamera', 'onDeviceFlipHorizontalSuccess'],
    read: isYes,
  }),
  isCompact: (uuid) => ({
    calls: [['CameraEncodeConfig', 'getConfig', uuid]],
    answer: ['CameraEncodeConfig', 'onEncodeConfigSimplifyEncode'],
    read: isYes,
  }),
  isHumanMarked: (uuid) => ({
    calls: configOf(uuid),
    answer: ['CameraInformation', 'onDeviceGetSettingShowAlertHumanDetect'],
    read: isYes,
  }),
  packetLength: (uuid) => ({
    calls: [['RNVizoConfigRecord', 'initFunction', uuid]],
    answer: ['RNVizoConfigRecord', 'onDeviceGetConfigRecordParamSuccess'],
    read: (text) => json(text).packetLength,
  }),
  volume: (uuid) => ({
    calls: [['CameraAudioOutput', 'initFunction', uuid]],
    answer: ['CameraAudioOutput', 'getAudioOutputConfigResult'],
    read: (text) => json(text).volume,
  }),
  language: (uuid) => ({
    calls: [['CameraLanguage', 'initFunction', uuid]],
    answer: ['CameraLanguage', 'onListenerLanguage'],
    read: (text) => json(text).language,
  }),
  isWdr: (uuid) => ({
    calls: register('RNCameraWDR', uuid),
    answer: ['RNCameraWDR', 'RNCameraWDRonDeviceGetConfigSuccess'],
    read(text) {
      // The phones differ in the first letter.
      const { BroadTrends, broadTrends } = json(text);
      return (BroadTrends ?? broadTrends)?.AutoGain === 1;
    },
  }),
  wifi: (uuid) => ({
    calls: register('RNVizoWifiRouteInfo', uuid),
    answer: ['RNVizoWifiRouteInfo', 'onDeviceGetConfigSuccess'],
    read: json,
  }),
  light: (uuid) => ({
    calls: [['CameraLightBulbModule', 'initData', uuid]],
    answer: ['CameraLightBulbModule', 'EVENT_ON_DATA'],
    read: json,
  }),
  alarmWeek: (uuid) => ({
    calls: alarm(uuid),
    answer: onWeek,
    read: (text) => json(text).TimeSection,
  }),
  alarmSound: (uuid) => ({
    calls: alarm(uuid),
    answer: onAlarm,
    read: (text) => json(text).EventHandler?.VoiceType,
  }),
  isTracking: (uuid) => ({
    calls: [
      ['RNVizoTour', 'initFunction', uuid],
      ['RNVizoTour', 'getDetectTrack'],
    ],
    answer: ['RNVizoTour', 'onUpdateDetectTrack'],
    read: (text) => json(text).isDetectTrack === 1,
  }),
};

/** How each is changed. */
const writings: {
  [S in keyof CameraSettings]?: (value: CameraSettings[S], uuid: string) => Question;
} = {
  watermark: (text, uuid) => ({
    calls: [['ControlCamera', 'changerNameODS', uuid, text]],
    answer: ['ControlCamera', 'onDeviceSetWatermarkSuccess'],
    read: done,
  }),
  packetLength: (minutes, uuid) => ({
    calls: [
      ['RNVizoConfigRecord', 'initFunction', uuid],
      ['RNVizoConfigRecord', 'setRecordAnyMinute', minutes],
    ],
    answer: ['RNVizoConfigRecord', 'onDeviceSetConfigRecordParamSuccess'],
    read: done,
  }),
  volume: (volume, uuid) => ({
    calls: [
      ['CameraAudioOutput', 'initFunction', uuid],
      ['CameraAudioOutput', 'audioOutputConfigSetVolume', volume],
    ],
    answer: ['CameraAudioOutput', 'getAudioOutputConfigResult'],
    // It tells the volume before, too.
    read: (text) => (json(text).volume === volume ? true : undefined),
  }),
  isWdr: (isOn, uuid) => ({
    calls: [...register('RNCameraWDR', uuid), ['RNCameraWDR', 'setWDR', isOn ? 1 : 0]],
    answer: ['RNCameraWDR', 'RNCameraWDRonDeviceGetConfigSuccess'],
    read(text) {
      const { BroadTrends, broadTrends } = json(text);
      return (BroadTrends ?? broadTrends)?.AutoGain === (isOn ? 1 : 0) || undefined;
    },
  }),
  light: ({ WorkMode, MoveTrigLight, WorkPeriod }, uuid) => ({
    calls: [
      ['CameraLightBulbModule', 'initData', uuid],
      [
        ...(['CameraLightBulbModule', 'setConfigLightBulb', WorkMode] as const),
        ...[WorkPeriod.SHour, WorkPeriod.SMinute, WorkPeriod.EHour, WorkPeriod.EMinute],
        ...[MoveTrigLight.Level, MoveTrigLight.Duration],
      ],
    ],
    answer: ['CameraLightBulbModule', 'EVENT_ON_SET_DATA'],
    read: done,
  }),
  alarmWeek: (week, uuid) => ({
    calls: [...alarm(uuid), ['CameraMotionAlarm', 'addAlarmVizoVoice', JSON.stringify(week)]],
    answer: onWeek,
    read: (text) =>
      JSON.stringify(json(text).TimeSection) === JSON.stringify(week) ? true : undefined,
  }),
  alarmSound: (code, uuid) => ({
    calls: [...alarm(uuid), ['CameraMotionAlarm', 'setTypeAlarmSound', code, code]],
    answer: onAlarm,
    read: (text) => (json(text).EventHandler?.VoiceType === code ? true : undefined),
  }),
  alarmAction: (action, uuid) => ({
    calls: [...alarm(uuid), ['CameraMotionAlarm', 'setAlarmSound', action === 'sound' ? 1 : 0]],
  }),
};

/** "2024-05-31" as the modules take it: day, month, year */
const dateOf = (day: string) => day.split('-').map(Number).reverse();
const onView = (event: string) => ['CameraView', event] as const;

const steps: { [S in keyof CameraSteps]?: (given: CameraSteps[S]['with']) => Question } = {
  signIn: ({ name, password }) => ({
    calls: [
      ['ControlCamera', 'initLogin', name, password],
      ['ControlCamera', 'requestGetListDevice'],
    ],
  }),
  signOut: () => ({ calls: [] }),
  addShared: ({ entry, token }) => ({
    calls: [['ControlCamera', 'addDeviceShared', entry, token]],
  }),
  reset: ({ uuid, password }) => ({ calls: [['ControlCamera', 'resetDevice', uuid, password]] }),
  reload: ({ uuid, password }) => ({
    calls: [['ControlCamera', 'tryReloadDevice', uuid, password]],
  }),
  setPassword: ({ camera, password }) => ({
    calls: [['ControlCamera', 'changerPasswordCamera', camera.uuid, password, camera.password]],
    answer: ['ControlCamera', 'onModifyPassword'],
    read: done,
  }),
  savePicture: () => ({
    calls: [['CameraView', 'COMMAND_ID_REQUEST_CAPTURE_VIZO']],
    answer: onView('onCameraCapture'),
    read: done,
  }),
  getRecordings: ({ day }) => ({
    calls: [['CameraView', 'COMMAND_ID_REQUEST_RECORD_BY_FILE', ...dateOf(day)]],
    answer: onView('onListRecordListener'),
    read: json,
  }),
  saveRecording: ({ recData, name }) => ({
    calls: [['CameraView', 'COMMAND_ID_DOWNLOAD_FILE_RECORD', recData, name]],
    answer: onView('onCameraDownloadFile'),
    read: done,
  }),
  getAlarmPictures: ({ camera, day }) => ({
    calls: [['RNListImageVizo', 'requestDeviceInformation', ...dateOf(day), camera.uuid]],
    answer: ['RNListImageVizo', 'onDeviceFileListChangedRNListImageVizo'],
    read: json,
  }),
  playSound: () => ({ calls: [['RNVizoCustomSoundAlarm', 'play']] }),
  uploadSound: ({ uuid }) => ({
    calls: [
      ['RNVizoCustomSoundAlarm', 'initClass', uuid],
      ['RNVizoCustomSoundAlarm', 'upload'],
    ],
    answer: ['RNVizoCustomSoundAlarm', 'onUploadFileAlarmCustom'],
    read: done,
  }),
  openInLan: ({ devSn }) => ({
    calls: [['RNCameraLanConfig', 'checkLoginDev', devSn]],
    answer: ['RNCameraLanConfig', 'RNCameraLanConfigDeviceLoginSuccess'],
    read(text) {
      const found: CameraSdkDevice = json(text);
      return found.devSn === devSn ? found : undefined;
    },
  }),
  sendWifi: ({ index, wifiName, wifiPass }) => ({
    calls: [['RNListDeviceAPConfig', 'onSendWifiToDevice', index, wifiName, wifiPass]],
  }),
};

interface Act {
  start: Question;
  /** when nobody waits for it any more */
  end: readonly Call[];
}
const ways = { up: 'UP', down: 'DOWN', left: 'LEFT', right: 'RIGHT' };

const acts: { [A in keyof CameraActs]: (given: CameraActs[A]['with']) => Act } = {
  turn: ({ camera, way }) => ({
    start: { calls: [['ControlFourWayCamera', 'onControl', ways[way], false, camera.uuid]] },
    end: [['ControlFourWayCamera', 'onControl', ways[way], true, camera.uuid]],
  }),
  broadcastWifi: ({ wifiName, wifiPass, cameraPassword }) => ({
    start: {
      calls: [['SmConfigCamera', 'startConfig', wifiName, wifiPass, cameraPassword]],
      answer: ['SmConfigCamera', 'registerOnFunDeviceWiFiConfigListener'],
      read: (text) => json(json(text).funDevice),
    },
    end: [['SmConfigCamera', 'stopSmartConfig']],
  }),
  searchLan: () => ({
    start: {
      calls: [['RNCameraLanConfig', 'searchDeviceByLan']],
      answer: ['RNCameraLanConfig', 'onGetListDeviceInLanListener'],
      read: json,
    },
    end: [['RNCameraLanConfig', 'onDestroy']],
  }),
  readHotspot: () => ({
    start: {
      calls: [
        ['RNListDeviceAPConfig', 'initFunction', ''],
        ['RNListDeviceAPConfig', 'getListDeviceInWifiAp'],
        ['RNListDeviceAPConfig', 'onFunDeviceClicked', 0],
      ],
      answer: ['RNListDeviceAPConfig', 'getWifiArrayConfigResult'],
      read: json,
    },
    end: [['RNListDeviceAPConfig', 'onRNDestroy']],
  }),
  recordSound: () => ({
    start: { calls: [['RNVizoCustomSoundAlarm', 'startRecord']] },
    end: [['RNVizoCustomSoundAlarm', 'stopRecord']],
  }),
  setPosition: ({ uuid }) => ({
    start: {
      calls: [
        ['RNVizoTour', 'initFunction', uuid],
        ['RNVizoTour', 'start'],
        ['RNVizoTour', 'getDetectTrack'],
      ],
      answer: ['RNVizoTour', 'onUpdateDetectTrack'],
      read: (text) => ({ isTracking: json(text).isDetectTrack === 1 }),
    },
    end: [['RNVizoTour', 'finish']],
  }),
};

function questionOf({ does, with: given }: { does: string; with: object }): Question | undefined {
  if (does === 'read') {
    const { camera, setting } = given as CameraSteps['read']['with'];
    return readings[setting]?.(camera.uuid);
  }
  if (does === 'write') {
    const { camera, setting, value } = given as CameraSteps['write']['with'];
    return writings[setting]?.(value as never, camera.uuid);
  }
  return steps[does as keyof CameraSteps]?.(given as never);
}

/** What a payload says: a text, or a record that names its camera beside it. */
function textOf(payload: unknown, uuid: string | undefined): string | undefined {
  const { key, uuid: of } = (
    typeof payload === 'object' && payload ? payload : { key: payload }
  ) as {
    key?: unknown;
    uuid?: string;
  };
  if (key === undefined || key === null || key === '' || (of && uuid && of !== uuid)) return;
  return String(key);
}

/** The road to the cameras over their modules. */
export function overModules(find: FindModule): BeginCall {
  /** Events name no question: those with the same answer wait for one another. */
  const busy = new Map<string, Promise<unknown>>();

  const run = (calls: readonly Call[]) => {
    for (const [module, operation, ...given] of calls) {
      const owner = find(module) as Record<string, (...given: unknown[]) => unknown> | null;
      if (!owner?.[operation]) throw new CameraFailure('missing');
      owner[operation](...given);
    }
  };
  const listen = (
    { answer, read = json }: Question,
    uuid: string | undefined,
    tell: (news: CameraNews) => void,
    as: 'part' | 'done',
  ) =>
    answer &&
    find(answer[0])?.addListener(answer[1], (payload) => {
      const text = textOf(payload, uuid);
      if (text === undefined) return;
      try {
        const value = read(text);
        if (value === undefined) return;
        tell(as === 'part' ? { is: 'part', value } : { is: 'done', result: value });
      } catch (error) {
        // What is no record belongs to nobody.
        if (error instanceof CameraFailure) tell({ is: 'failed', reason: error.reason });
      }
    });

  const failWith = (error: unknown): CameraNews => ({
    is: 'failed',
    reason: error instanceof CameraFailure ? error.reason : 'offline',
  });

  return (call, { event }) => {
    let isOver = false;
    const ends: (() => void)[] = [];
    const close = () => {
      if (isOver) return;
      isOver = true;
      for (const end of ends) end();
    };
    const tell = (news: CameraNews) => {
      if (!isOver) event(news);
    };
    const given = call.with as { camera?: CameraKey } & Partial<CameraKey>;
    const uuid = given.camera?.uuid ?? given.uuid;

    if (call.does === 'getStates') {
      const states = new Map<string, boolean>();
      const heard = find('ControlCamera')?.addListener('onGetDeviceState', (payload) => {
        const { deviceId, state } = json(textOf(payload, undefined) ?? '{}');
        if (deviceId) states.set(deviceId, state > 0);
      });
      const round = setTimeout(
        () =>
          tell({
            is: 'done',
            result: [...states].map(([id, isOnline]) => ({ uuid: id, isOnline })),
          }),
        ROUND,
      );
      ends.push(
        () => heard?.remove(),
        () => clearTimeout(round),
      );
      run([['ControlCamera', 'requestGetListDevice']]);
      return { close };
    }

    const act = acts[call.does as keyof CameraActs]?.(call.with as never);
    if (act) {
      const heard = listen(act.start, uuid, tell, 'part');
      ends.push(
        () => heard?.remove(),
        () => run(act.end),
      );
      try {
        run(act.start.calls);
      } catch (error) {
        queueMicrotask(() => tell(failWith(error)));
      }
      return { close };
    }

    const question = questionOf(call);
    const answer = question?.answer?.join();
    const before = (answer && busy.get(answer)) || Promise.resolve();
    const turn = before.then(
      () =>
        new Promise<void>((finish) => {
          if (isOver) return finish();
          ends.push(finish);
          if (!question) return tell({ is: 'failed', reason: 'missing' });
          const heard = listen(question, uuid, tell, 'done');
          const late = setTimeout(() => tell({ is: 'failed', reason: 'offline' }), PATIENCE);
          ends.push(
            () => heard?.remove(),
            () => clearTimeout(late),
          );
          try {
            run(question.calls);
            if (!question.answer) tell({ is: 'done' });
          } catch (error) {
            tell(failWith(error));
          }
        }),
    );
    if (answer) busy.set(answer, turn);
    return { close };
  };
}
