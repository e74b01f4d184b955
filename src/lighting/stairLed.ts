import { KEY_ACTION_USER } from '../app/constants/actions';
import { MONO_COLOR, TURN_OFF, TURN_ON } from '../app/constants/lighting';
import { type FlashHostRef, flashMessageShowWarning } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import { type TextKey, translate } from '../app/texts/translate';
import { steer } from '../device/control';
import { SwitchCmdNew } from '../device/frames/SwitchCmdNew';
import { sendCommand } from '../device/mqtt/send';
import { tellSetting } from '../device/settings';
import { StairLedCmd } from './StairLedCmd';

const { round } = Math;

/** The light of the steps as it is drawn: brightness from 1 to 100, warmth from 0 to 100. */
export function calculateColor(brightness: number, colorTemp: number): string {
  const base = 212 + (brightness / 100) * 43;
  const blue = base * (1 - 0.7 * (colorTemp / 100));
  return `rgb(${round(base)}, ${round(base)}, ${round(blue)})`;
}

export const togglePower = (device: DeviceRecord) =>
  steer(device, SwitchCmdNew.getCmdTurnOnOffBaseCurrentState(device));

export const setStairLight = (device: DeviceRecord, pcn: number, color: number) =>
  steer(
    device,
    StairLedCmd.setColorAndColorType({ color_type: MONO_COLOR, pcn, color }, device.root_type),
  );

/** The modes of its light, from 1. */
export const modeNames = [
  'StairLed.basicMode',
  'StairLed.allLightOnMode',
  'StairLed.randomMode',
] as const;

export const setModeStairLed = (device: DeviceRecord, mode: number) =>
  steer(device, StairLedCmd.setModeForStairLed(device.root_type, mode));

export const changeBuzzStatus = (device: DeviceRecord, isOn: boolean) =>
  steer(device, StairLedCmd.setStateBuzz(device.root_type, isOn ? TURN_ON : TURN_OFF));

/** Whether the stairs light up for whoever walks. */
export const followSensors = (device: DeviceRecord, isOn: boolean) =>
  steer(
    device,
    StairLedCmd.setStateStairLed(device.root_type, isOn ? TURN_ON : TURN_OFF, KEY_ACTION_USER),
  );
export const isOn = (value: Numeric | undefined) => equalVal(value, TURN_ON);

/** Seconds, with a comma or a point. */
export interface StairTimes {
  localSpeedOn: string;
  localSpeedOff: string;
  localWaitTime: string;
}

/** What is wrong with the times, as a text key with its parameters. */
export function faultOfTimes(times: StairTimes): [TextKey, object?] | undefined {
  const [on = 0, off = 0, wait = 0] = secondsOf(times);
  if ([on, off, wait].some(Number.isNaN)) return ['StairLed.validateField'];
  if (wait > 600) return ['StairLed.validateMaxTimeWait', { num: 600 }];
  if (wait < 5) return ['StairLed.validateMinTimeWait', { num: 5 }];
  if (Math.min(on, off) < 0.4) return ['StairLed.validateMinTimeSpeed'];
  if (Math.max(on, off) > 60) return ['StairLed.validateMaxTimeSpeed'];
}
const secondsOf = ({ localSpeedOn, localSpeedOff, localWaitTime }: StairTimes) =>
  [localSpeedOn, localSpeedOff, localWaitTime].map((text) =>
    Number.parseFloat(text.replace(',', '.')),
  );

/** Sets the times when they are right, and else says in the given place what is wrong. True once they are set. */
export async function saveStairLedTime(
  device: DeviceRecord,
  times: StairTimes,
  host?: FlashHostRef,
): Promise<boolean> {
  const fault = faultOfTimes(times);
  if (fault) {
    flashMessageShowWarning(translate(fault[0], { ...fault[1] }), host);
    return false;
  }
  const [localSpeedOn = 0, localSpeedOff = 0, localWaitTime = 0] = secondsOf(times);
  const seconds = { localSpeedOn, localSpeedOff, localWaitTime };
  return tellSetting(device, StairLedCmd.setTimerForStairLed(device.root_type, seconds));
}

/** Asks the controller for all that its screens show. */
export function loadData(device: DeviceRecord) {
  const { root_type: kind } = device;
  for (const question of [
    StairLedCmd.getInfoDetailStairLed,
    StairLedCmd.getStateSensorStairLed,
    StairLedCmd.getStateBuzz,
    StairLedCmd.getInfoWaitMode,
  ])
    sendCommand(device, question(kind));
}
