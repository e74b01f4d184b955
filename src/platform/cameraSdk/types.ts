/** Names a camera and opens it: treat it as a secret. */
export interface CameraKey {
  /** its serial number */
  uuid: string;
  password: string;
}

/** The phone SDK of the camera maker, which reaches his cameras wherever they are. */
export interface CameraSdk {
  /** false on phones and in builds without it: whatever is asked then fails */
  isPresent: boolean;
  /** Does one thing; fails with a `CameraFailure` unless the camera has confirmed it. */
  ask<S extends keyof CameraSteps>(
    step: S,
    given: CameraSteps[S]['with'],
  ): Promise<CameraSteps[S]['gives']>;
  /** Begins something that lasts until the function that it gives is called. */
  begin<A extends keyof CameraActs>(
    act: A,
    given: CameraActs[A]['with'],
    on: { news?: (news: CameraActs[A]['tells']) => void; fail: (reason: FailureReason) => void },
  ): () => void;
}

/**
 * - missing: this phone has no such SDK
 * - offline: the camera does not answer
 * - password: it takes no such password
 * - refused: it says no
 */
export type FailureReason = 'missing' | 'offline' | 'password' | 'refused';

export class CameraFailure extends Error {
  constructor(
    readonly reason: FailureReason,
    /** the SDK's own number for it, which the maker's service asks for */
    readonly code?: number,
  ) {
    super(`The camera failed: ${reason}`);
  }
}

/** What can be asked. */
export interface CameraSteps {
  /** Signs in to the user's account at the camera cloud; gives the token of the session. */
  signIn: { with: { name: string; password: string }; gives: string };
  signOut: { with: object; gives: undefined };
  /** Takes a camera into the account that somebody shares with the user. */
  addShared: { with: { entry: string; token: string }; gives: undefined };
  /** Makes it a new camera again. */
  reset: { with: CameraKey; gives: undefined };
  /** Forgets the connection to a camera that shows nothing, so that the next one is new. */
  reload: { with: CameraKey; gives: undefined };
  setPassword: { with: { camera: CameraKey; password: string }; gives: undefined };

  /** Gives the setting in its own type. */
  read: { with: { camera: CameraKey; setting: keyof CameraSettings }; gives: unknown };
  write: {
    with: { camera: CameraKey; setting: keyof CameraSettings; value: unknown };
    gives: undefined;
  };

  // Days are written as "2024-05-31". What is saved comes among the pictures of the phone.
  savePicture: { with: CameraKey; gives: undefined };
  getRecordings: { with: { camera: CameraKey; day: string }; gives: CameraRecordingEntry[] };
  saveRecording: { with: { camera: CameraKey; recData: number; name: string }; gives: undefined };
  getAlarmPictures: { with: { camera: CameraKey; day: string }; gives: AlarmPictureEntry[] };
  /** Saves the one that is shown. */
  saveAlarmPicture: { with: { camera: CameraKey; name: string }; gives: undefined };

  /** Plays on the phone what was recorded last, and gives it to the camera as the sound of its alarm. */
  playSound: { with: object; gives: undefined };
  uploadSound: { with: CameraKey; gives: undefined };
  /** Nobody needs it any more. */
  forgetSound: { with: object; gives: undefined };

  /** Makes sure that a camera in the phone's own network lets the phone in. */
  openInLan: { with: { devSn: string }; gives: CameraSdkDevice };
  /** Gives the home network to the camera on whose access point the phone is. */
  sendWifi: { with: CameraWifi & { index: number }; gives: undefined };
}

/** What lasts. */
export interface CameraActs {
  /** Asks the cameras of the account whether they are there. Some take long to say so, and say it again later. */
  followStates: { with: object; tells: { uuid: string; isOnline: boolean }[] };
  /** Turns the camera, as the person sees it. */
  turn: { with: { camera: CameraKey; way: Way }; tells: never };
  /** Tells new cameras their network over the air, and reports each that has joined it. They take the password. */
  broadcastWifi: { with: CameraWifi & { cameraPassword: string }; tells: CameraSdkDevice };
  /** Looks for cameras in the phone's own network; tells all of them again and again. */
  searchLan: { with: object; tells: CameraSdkDevice[] };
  /** Tells the networks that the camera sees on whose access point the phone is. */
  readHotspot: { with: object; tells: { SSID: string; index: number }[] };

  /** Takes up what the phone hears, as a sound for this camera. It tells when it has ended by itself. */
  recordSound: { with: CameraKey; tells: true };
  /**
   * Teaches the camera where to look when nothing moves. It tells whether it turns after what moves; one that did
   * not begins to.
   */
  setPosition: { with: CameraKey; tells: { isTracking: boolean } };
}

/** The network that a camera is to join. */
export interface CameraWifi {
  wifiName: string;
  wifiPass: string;
}

/** A camera that is to be added. */
export interface CameraSdkDevice {
  /** its serial number */
  devSn: string;
  /** as its access point was called */
  devName: string;
  /** number of its model */
  devTypeRN: number | string;
}

export type Way = 'up' | 'down' | 'left' | 'right';

/** What a camera keeps. */
export interface CameraSettings {
  /** MB */
  storage: { total: number; used: number };
  system: { model: string; version: string; built: string };
  /** the picture stands on its head, or is seen in a mirror */
  isFlipped: boolean;
  isMirrored: boolean;
  /** a more modern way to pack pictures, which takes less room */
  isCompact: boolean;
  watermark: string;
  /** minutes of one recording */
  packetLength: number;
  /** 0 to 100 */
  volume: number;
  language: string;
  /** evens out very bright and very dark parts */
  isWdr: boolean;
  wifi: { SSID: string };
  /** how well it hears that network, in percent */
  signal: number;
  light: CameraLight;
  /** a frame around people */
  isHumanMarked: boolean;
  /** seven days from Sunday on, six slots each, such as "1 22:00:00-24:00:00" */
  alarmWeek: string[][];
  /** code of the sound */
  alarmSound: number;
  /** what it does when it sees something: sets off automations, or sounds the alarm */
  alarmAction: 'automation' | 'sound';
  /** it turns after what moves */
  isTracking: boolean;
}

export interface CameraLight {
  WorkMode: string;
  /** `Duration` in seconds */
  MoveTrigLight: { Level: number; Duration: number };
  WorkPeriod: { SHour: number; SMinute: number; EHour: number; EMinute: number };
}

/** One recording in the camera's storage. */
export interface CameraRecordingEntry {
  /** its number; the recording after it has the next one */
  recData: number;
  /** "14:05:00" */
  mFileBeginTime: string;
  mFileEndTime: string;
  isAlarm: boolean;
}

/** One picture that the camera took by itself. */
export interface AlarmPictureEntry {
  mFileName: string;
  mFileBeginTime: string;
  mFileEndTime: string;
  mFileEndDate: string;
}

/** What is shown of a camera. */
export interface CameraView {
  camera: CameraKey;
  isHD: boolean;
  isMute: boolean;
  /** the phone's microphone is heard at the camera */
  isTalk: boolean;
  /** plays a recording from a second of it on, in place of what the camera sees now */
  recording?: { recData: number; from: number };
}
