/** Android's permissions by their system names; iOS has kinds of its own. */
export type Permission =
  | 'ACCESS_FINE_LOCATION'
  | 'ACCESS_COARSE_LOCATION'
  | 'BLUETOOTH_SCAN'
  | 'BLUETOOTH_CONNECT'
  | 'POST_NOTIFICATIONS'
  | 'RECORD_AUDIO'
  | 'CAMERA'
  | 'READ_CONTACTS'
  | 'WRITE_EXTERNAL_STORAGE'
  | 'READ_MEDIA_VIDEO'
  | 'iosLocation'
  | 'iosBluetooth'
  | 'iosMicrophone'
  | 'iosSpeech'
  | 'iosCamera'
  | 'iosPhotos';

/**
 * "blocked": refused, and the system does not ask again. "limited": granted for a part.
 * "unavailable": this phone has no such thing.
 */
export type Answer = 'granted' | 'denied' | 'blocked' | 'limited' | 'unavailable';

/** Android shows it before it asks again after a refusal. */
export interface Rationale {
  title: string;
  message: string;
  buttonPositive: string;
  buttonNegative?: string;
  buttonNeutral?: string;
}

export interface Permissions {
  check(permission: Permission): Promise<Answer>;
  /** Asks for all of them in one go; the answers come in their order. */
  request(permissions: readonly Permission[], rationale?: Rationale): Promise<Answer[]>;
}
