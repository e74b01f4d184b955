import { ROOT_TYPE_BLIND, ROOT_TYPE_BLIND_V3 } from '../../app/constants/kinds';
import type { Numeric } from '../../app/records';
import { DeviceCmd, userFrame, userNumber } from './DeviceCmd';
import { frameText, whole } from './frame';

/** Commands of blinds and curtains. Some codes have another meaning than for other devices. */
export class BlindCmd extends DeviceCmd {
  static readonly CODE_CONTROL = 1;
  static readonly CODE_CONTROL_OPEN = 4;
  static readonly CODE_CONTROL_CLOSE = 5;
  static readonly CODE_STOP = 2;
  static readonly CODE_RUNNING = 3;
  static readonly CODE_REVERSE = 7;
  static readonly CODE_LEARN_RF = 10;
  static readonly CODE_DELETE_RF = 11;
  static readonly CODE_BLIND_LEARN_RF_PROCESSING = 14;
  static readonly CODE_GET_SPEED_BLIND = 19;
  static readonly CODE_SET_SPEED_BLIND = 18;
  static readonly CODE_GET_WIDTH_BLIND = 6;
  static readonly CODE_REVERSE_REMOTE = 11;
  static readonly CODE_SET_BLIND_BELL = 6;
  static readonly CODE_SET_BLIND_TYPE = 8;
  static readonly CODE_SETTING_BLIND_PERCENT_CLOSE = 9;
  static readonly CODE_SETTING_BLIND_PERCENT_OPEN = 10;
  static readonly CODE_SETTING_BLIND_PERCENT_STOP = 11;
  static readonly VAL_LEARN_BEGIN = 1;
  static readonly VAL_LEARN_SUCCESS = 2;
  static readonly VAL_LEARN_FAIL = 3;
  static readonly VAL_DELETE_SUCCESS = 1;
  static readonly VAL_DELETE_FAIL = 2;
  static readonly VAL_CONTROL_SRC_USER = 1;
  static readonly VAL_CONTROL_SRC_COLLECTION = 5;
  static readonly VAL_CONTROL_CODE = 1;
  static readonly VAL_CONTROL_PCN_OPEN = 100;
  static readonly VAL_CONTROL_PCN_CLOSE = 0;
  static readonly VAL_LEARN_BEGIN_RF = 1;
  static readonly VAL_LEARN_SUCCESS_RF = 2;
  static readonly VAL_LEARN_FAIL_RF = 3;
  static readonly VAL_BLIND_SPEED_LOW = 30;
  static readonly VAL_BLIND_SPEED_MEDIUM = 50;
  static readonly VAL_BLIND_SPEED_HEIGHT = 90;
  static readonly VAL_RESPONSE_CALIB_SWCURTAIN = 789;
  static readonly KEY_PCN = 'pcn';
  static readonly KEY_SRC = 'src';
  static readonly KEY_REVERSE = 'reverse';
  static readonly KEY_REVERSE_REMOTE = 'reverse_rf';
  static readonly KEY_RESULT = 'result';
  static readonly KEY_SPEED_BLIND = 'speed';

  static getCmdControl = (
    code: number,
    percent?: number,
    src: number = BlindCmd.VAL_CONTROL_SRC_USER,
    key: string = ROOT_TYPE_BLIND,
  ) => userFrame(key, code, { src, pcn: percent });
  static getCmdLearnRf = (key: string = ROOT_TYPE_BLIND) => userFrame(key, BlindCmd.CODE_LEARN_RF);
  static reverseRemote = (key: string | undefined, flag: Numeric) =>
    userFrame(key ?? ROOT_TYPE_BLIND_V3, BlindCmd.CODE_REVERSE_REMOTE, { reverse_rf: flag });
  static getCmdSetReverse = (reverse: boolean, key: string = ROOT_TYPE_BLIND) =>
    userFrame(key, BlindCmd.CODE_REVERSE, { reverse: reverse ? 1 : 0 });
  static getCmdGetSpeedBlind = (key: string = ROOT_TYPE_BLIND) =>
    userFrame(key, BlindCmd.CODE_GET_SPEED_BLIND);
  static getCmdSetSpeedBlind = (speed: number, key: string) =>
    userFrame(key, BlindCmd.CODE_SET_SPEED_BLIND, { speed });
  static getCmdWidthBlind = (key: string) =>
    frameText({
      u: userNumber(),
      src: BlindCmd.VAL_CONTROL_SRC_USER,
      [key]: BlindCmd.CODE_GET_WIDTH_BLIND,
    });
  static setCurtainControllerType = (key: string, type: Numeric) =>
    userFrame(key, BlindCmd.CODE_SET_BLIND_TYPE, { type: whole(type) });
  static setCurtainControllerBell = (key: string, buzzer: Numeric) =>
    userFrame(key, BlindCmd.CODE_SET_BLIND_BELL, { buzz: whole(buzzer) });
}
