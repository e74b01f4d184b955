/**
 * The phone SDK of the lock platform. It reaches a lock over Bluetooth by itself. `lockData` is the text with
 * which the platform opens that lock: treat it as a key. Every step fails with a `LockFailure`.
 */
export interface LockSdk {
  /** false on phones whose app was built without it: every step fails there */
  isPresent: boolean;
  /** Reports locks around, each perhaps several times. Gives what ends the scan. */
  startScan(onFound: (lock: FoundLock) => void): () => void;
  /** Takes a new lock into use; gives its lock data. */
  initLock(lock: Pick<FoundLock, 'mac' | 'version'>): Promise<string>;
  /** Makes it a new lock again, which nobody can open any more. */
  resetLock(lockData: string): Promise<void>;

  /** Both give the level of the battery, in percent. */
  unlock(lockData: string): Promise<number>;
  lock(lockData: string): Promise<number>;
  getBattery(lockData: string): Promise<number>;
  /** ms since the epoch */
  getTime(lockData: string): Promise<number>;
  getAutoLock(lockData: string): Promise<AutoLock>;
  setAutoLock(lockData: string, seconds: number): Promise<void>;
  /** -1 to 5 */
  getVolume(lockData: string): Promise<number>;
  setVolume(lockData: string, level: number): Promise<void>;
  getSwitch(lockData: string, item: LockSwitch): Promise<boolean>;
  setSwitch(lockData: string, item: LockSwitch, isOn: boolean): Promise<void>;

  getWifi(lockData: string): Promise<{ mac: string; rssi: number }>;
  /** The networks that the lock hears; `onPart` is told those that it has heard so far. */
  scanWifi(lockData: string, onPart?: (networks: WifiNetwork[]) => void): Promise<WifiNetwork[]>;
  setWifi(lockData: string, name: string, password: string): Promise<void>;
  /** Tells a lock with Wi-Fi under which address it finds the lock cloud. */
  setServer(lockData: string, address: string): Promise<void>;

  /** Whether the lock cloud may open it. Changing that, and new passcodes, give new lock data: the old is dead. */
  getRemoteUnlock(lockData: string): Promise<boolean>;
  setRemoteUnlock(lockData: string, isOn: boolean): Promise<string>;
  resetPasscodes(lockData: string): Promise<string>;

  addPasscode(lockData: string, passcode: string, limit: LockLimit): Promise<void>;
  deletePasscode(lockData: string, passcode: string): Promise<void>;
  /** Gives the number of the card or finger that is put to the lock next. */
  addCard(lockData: string, limit: LockLimit): Promise<string>;
  deleteCard(lockData: string, number: string): Promise<void>;
  /** A finger has to be put on several times. */
  addFingerprint(
    lockData: string,
    limit: LockLimit,
    onProgress?: (progress: { current: number; total: number }) => void,
  ): Promise<string>;
  deleteFingerprint(lockData: string, number: string): Promise<void>;
  /** JSON text of a list of records with `fingerprintNumber` */
  getFingerprints(lockData: string, mac: string): Promise<string>;

  clearPassageMode(lockData: string): Promise<void>;
  /** `weekDays`: Monday 1 to Sunday 7; start and end in minutes of the day */
  addPassagePeriod(
    lockData: string,
    period: { weekDays: number[]; start: number; end: number },
  ): Promise<void>;
}

export interface FoundLock {
  /** with colons */
  mac: string;
  /** to be handed back as it came */
  version: unknown;
  name: string;
  rssi: number;
  /** somebody uses it already */
  isInitialised: boolean;
}

/** all in seconds */
export interface AutoLock {
  current: number;
  min: number;
  max: number;
}

export type LockSwitch = 'powerSaving' | 'tamperAlert';

export interface WifiNetwork {
  name: string;
  rssi: number;
}

/** When a credential holds; 0 and 0 for ever. */
export interface LockLimit {
  /** ms since the epoch */
  start: number;
  end: number;
  /** days on which it holds, Monday 1 to Sunday 7, with the minutes of the day */
  cyclic?: { weekDay: number; startTime: number; endTime: number }[];
}

/** `errorCode` of a lock that does not have what it is to forget. */
export const NOT_IN_LOCK = 12;

/** Why a step has failed, in the SDK's own words. */
export class LockFailure extends Error {
  constructor(
    readonly errorCode: number,
    message: string,
  ) {
    super(message);
  }
}
