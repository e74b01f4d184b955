/** What has triggered a command to a door. */
export class DoorSrcCode {
  static readonly toUser = 1;
  static readonly toRemote = 2;
  static readonly toDevice = 3;
  /** A timer. The app also sends this code for scenes and automations, instead of `toCollection`. */
  static readonly toAlarm = 4;
  static readonly toCollection = 5;
  static readonly toKet = 6;
  static readonly toCayCua = 6;
  static readonly toSecurityAutoLock = 8;
  static readonly toSecurityAutoUnLock = 9;
}
