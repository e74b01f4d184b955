import { ROOT_TYPE_RADA } from '../../app/constants/kinds';
import type { DeviceRecord, Numeric } from '../../app/records';
import { userNumber } from '../../device/frames/DeviceCmd';
import { frameText } from '../../device/frames/frame';
import { SwitchCmdNew } from '../../device/frames/SwitchCmdNew';

const tell = (code: number, more: Record<string, unknown> = {}, kind: string = ROOT_TYPE_RADA) =>
  frameText({ u: userNumber(), [kind]: code, ...more });

/** Commands of radars that see whether somebody is in the room. They answer with the same codes. */
export class RadaCmd extends SwitchCmdNew {
  static readonly HIGH_SENSITIVITY = 1;
  static readonly MEDIUM_SENSITIVITY = 2;
  static readonly LOW_SENSITIVITY = 3;
  static readonly VERY_HIGH_RANGE = 9;
  static readonly HIGH_RANGE = 7;
  static readonly MEDIUM_RANGE = 6;
  static readonly LOW_RANGE = 4;
  /** on the wall */
  static readonly VAL_RADA_ALTITUDE_TYPE = 1;
  static readonly VAL_RADA_CEILING_TYPE = 2;

  static readonly RADAR_SENSITIVITY_GET = 9;
  static readonly RADAR_SENSITIVITY_SETTING = 10;
  static readonly ENV_SAMPLE_COMMAND = 11;
  /** a reading, while the chart is on */
  static readonly VALUE_ENV = 12;
  static readonly VALUE_ENV_SET = 14;
  static readonly SET_DELAY = 16;
  static readonly VAL_DELAY = 17;
  static readonly VAL_RANGE = 18;
  /** it has decided whether somebody is there */
  static readonly VAL_BUG_19 = 19;
  static readonly VAL_CHECK_CHART = 20;
  static readonly VAL_SENSOR_OUT = 21;
  static readonly SET_STOP_CHART = 22;
  static readonly SET_TYPE_RADA = 23;
  static readonly VAL_RADA_OUTPUT2_CONDITION = 25;

  /** Learns what the empty room looks like, which takes up to two minutes. */
  static cmdGetEnvSample = () => tell(RadaCmd.ENV_SAMPLE_COMMAND);
  /** 1: the second output follows the radar. */
  static cmdSendOutputCondition2 = (enable2: Numeric) =>
    frameText({ [ROOT_TYPE_RADA]: RadaCmd.VAL_RADA_OUTPUT2_CONDITION, enable2 });
  /** How long it goes on seeing somebody who has left. */
  static cmdSetDelay = (defer: Numeric) => tell(RadaCmd.SET_DELAY, { defer });
  static cmdGetDelaySetting = (kind: string) => tell(RadaCmd.VAL_DELAY, {}, kind);
  static cmdGetSensitivitySetting = () => tell(RadaCmd.RADAR_SENSITIVITY_GET);
  static cmdSetSensitivitySetting = (value: Numeric) =>
    tell(RadaCmd.RADAR_SENSITIVITY_SETTING, { value });
  /** 1: it uses its relay itself. 2: the relay is free. */
  static cmdSetSensorOut = (kind: string, enable: Numeric) =>
    tell(RadaCmd.VAL_SENSOR_OUT, { enable }, kind);
  static cmdSetTypeRada = (kind: string, radar_type: Numeric) =>
    tell(RadaCmd.SET_TYPE_RADA, { radar_type }, kind);
  static cmdSetRangeSetting = (range: Numeric) => tell(RadaCmd.VAL_RANGE, { range });
  static cmdGetChartSetting = ({ root_type }: Pick<DeviceRecord, 'root_type'>) =>
    tell(RadaCmd.VAL_CHECK_CHART, {}, root_type);
  static cmdSetStopChart = (kind: string) => tell(RadaCmd.SET_STOP_CHART, {}, kind);
  /** The levels from which it takes something for a person, of each zone. */
  static cmdSetValueDebug = (static_set: readonly number[], movement_set: readonly number[]) =>
    tell(RadaCmd.VALUE_ENV_SET, { static_set, movement_set });
}
