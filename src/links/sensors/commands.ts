import {
  DOOR_SENSOR_TYPE,
  SMOKE_SENSOR_TYPE,
  STAIR_SENSOR_LINKED_OFFLINE_TYPE,
  VERSION_SUPPORT_SENSOR_HOURS,
} from '../../app/constants/links';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import { sendToDevice } from '../../device/ask';
import { FunctionCustom } from '../../device/FunctionCustom';
import type { Frame } from '../../device/family';
import { userNumber } from '../../device/frames/DeviceCmd';
import { frameText } from '../../device/frames/frame';
import { LanCmd } from '../../device/frames/LanCmd';
import { SwitchCmdNew } from '../../device/frames/SwitchCmdNew';
import { controlDeviceLan } from '../../device/lan/connection';
import { isDeviceSwitchLan } from '../../device/lan/gateway';
import { MqttControlNew, sendCommand } from '../../device/mqtt/send';
import type { LinkedSensorEntry } from '../records';

/** When a channel listens to its sensors, in minutes after midnight. Twice 0 is the whole day. */
export interface Hours {
  start: number;
  end: number;
}
/** How a channel treats its sensors. */
export interface Rules extends Hours {
  /** seconds after the last motion */
  delay: Numeric;
}

declare module '../../app/records' {
  interface DeviceRecord {
    timeLinkMotionSensorStart?: number;
    timeLinkMotionSensorEnd?: number;
  }
}

export const hoursOf = (channel: DeviceRecord): Hours => ({
  start: channel.timeLinkMotionSensorStart ?? 0,
  end: channel.timeLinkMotionSensorEnd ?? 0,
});
export const isWholeDay = ({ start, end }: Hours) => start === 0 && end === 0;

export const isDoor = ({ root_type }: DeviceRecord) => FunctionCustom.isTypeDoor(root_type);
const isMesh = ({ root_type }: DeviceRecord) => isDeviceSwitchLan(root_type);
export const isStairSensor = ({ t }: Pick<LinkedSensorEntry, 't'>) =>
  equalVal(t, STAIR_SENSOR_LINKED_OFFLINE_TYPE);

/** Its rules are told all at once: whoever changes one of them has to know the others. */
export const takesRulesAtOnce = (channel: DeviceRecord) =>
  !isMesh(channel) && FunctionCustom.isSwitchSupportLinkStairSensorInApp(channel);

/** Can the hours be limited? */
export const hasHours = (channel: DeviceRecord) =>
  isMesh(channel) ||
  takesRulesAtOnce(channel) ||
  Number(channel.version) >= VERSION_SUPPORT_SENSOR_HOURS;

export const questionForHours = ({ root_type, index_in_root }: DeviceRecord) =>
  SwitchCmdNew.getCmdListTimer(index_in_root, root_type);

const toDoor = (code: number, members: Frame = {}) =>
  frameText({ sdr: code, u: userNumber(), ...members });

/** Which sensors drive a switch or a door? */
export function questionForSensors(channel: DeviceRecord): string {
  if (isMesh(channel)) return LanCmd.getInfoDeviceConnectSensor(channel);
  if (isDoor(channel)) return toDoor(SwitchCmdNew.KEY_GET_LINK_SENSOR);
  return SwitchCmdNew.getListSensorLink(channel.root_type);
}
export const askForSensors = (channel: DeviceRecord) =>
  void sendToDevice(channel, questionForSensors(channel));

export function askForHours(channel: DeviceRecord) {
  if (isMesh(channel)) controlDeviceLan(channel, LanCmd.getListTimerSensor(channel));
  else if (hasHours(channel) && !isDoor(channel)) sendCommand(channel, questionForHours(channel));
}

/** Lets a stair sensor drive a channel. */
export function linkStairSensor(channel: DeviceRecord, sensor: DeviceRecord): string {
  const { root_type: kind, index_in_root } = channel;
  const mac = FunctionCustom.getMacAddressByRootID(sensor.root_id);
  return isMesh(channel)
    ? LanCmd.getCmdAddLinkPV41(channel, mac, index_in_root, sensor.battery, sensor.version)
    : SwitchCmdNew.linkPv41WithSwitch(kind, mac, index_in_root);
}

/**
 * Lets a smoke or door sensor without a gateway drive a channel, or a roller door. Nothing while the address of the
 * sensor is not known. `trigger`: what a door sensor reacts to.
 */
export function linkOpenSensor(
  target: DeviceRecord,
  sensor: DeviceRecord,
  isOn: boolean,
  trigger: number,
): string {
  const { root_type: kind, index_in_root } = target;
  const { root_id } = sensor;
  if (FunctionCustom.isTypeDeviceSmoke(sensor.root_type)) {
    const mac = FunctionCustom.getMacAddressByRootID(root_id);
    if (!isDoor(target)) return SwitchCmdNew.setLinkSmokeSensor(kind, mac, index_in_root, isOn);
    const act1 = SwitchCmdNew.getCodeActionTurn(target, isOn);
    return toDoor(SwitchCmdNew.KEY_LINK_SMOKE, { id: mac, act1 });
  }
  return sensor.mac
    ? SwitchCmdNew.setLinkOcsSensor(kind, sensor.mac, index_in_root, isOn, trigger, root_id)
    : '';
}

/** Some roller doors read a link only in the words of switches. */
export function repeatToDoor(door: DeviceRecord, sensor: DeviceRecord, isOn: boolean) {
  const mac = FunctionCustom.getMacAddressByRootID(sensor.root_id);
  const { root_type: kind, index_in_root } = door;
  MqttControlNew.sendCmd(door, SwitchCmdNew.setLinkSmokeSensor(kind, mac, index_in_root, isOn));
}

/**
 * Smoke and door sensors can drive a channel in more than one way: the action says which one ends. Stair sensors leave
 * a whole switch this way: see `endLink`.
 */
export function unlinkSensor(
  channel: DeviceRecord,
  { id_mac, t, act1 }: LinkedSensorEntry,
): string {
  if (isMesh(channel)) return LanCmd.deleteConnectSwitchSensor(channel, id_mac);
  if (isDoor(channel)) return toDoor(SwitchCmdNew.KEY_DELETE_LINK_SENSOR, { id: id_mac });
  const isOneOfMany = equalVal(t, SMOKE_SENSOR_TYPE) || equalVal(t, DOOR_SENSOR_TYPE);
  return SwitchCmdNew.sendDeleteSensorLinkDeviceSwitch(
    channel,
    id_mac,
    isOneOfMany ? act1 : undefined,
  );
}

/** Lets a channel listen to its sensors, or to none of them. */
export function setActive(
  channel: DeviceRecord,
  sort: Pick<LinkedSensorEntry, 't'>,
  isOn: boolean,
): string {
  if (isMesh(channel)) return LanCmd.setSwitchSensorActive(channel, isOn);
  if (isDoor(channel))
    return toDoor(SwitchCmdNew.KEY_SET_USING_SENSOR_SWITCH, { uses: isOn ? 1 : 0 });
  return isStairSensor(sort) && FunctionCustom.isSwitchSupportLinkStairSensorInApp(channel)
    ? SwitchCmdNew.setStateSensorSwitch(channel, isOn)
    : SwitchCmdNew.setUsingSensorSwitch(channel, isOn);
}

/** What a channel has to be told, in this order, to treat its sensors in another way. */
export function commandsTo(channel: DeviceRecord, before: Rules, after: Rules): string[] {
  const { root_type: kind, index_in_root } = channel;
  const { delay, start, end } = after;
  const hasDelay = !equalVal(before.delay, delay);
  const hasNewHours = before.start !== start || before.end !== end;
  if (!hasDelay && !hasNewHours) return [];
  if (isMesh(channel))
    return [
      ...(hasDelay ? [LanCmd.setDelayForSensor(channel, delay)] : []),
      ...(hasNewHours
        ? [LanCmd.deleteTimerSensor(channel), LanCmd.addTimerSensor(channel, start, end)]
        : []),
    ];
  if (takesRulesAtOnce(channel))
    return [
      SwitchCmdNew.editLinkPv41WithSwitch(kind, index_in_root, start, end, Number(delay), []),
    ];
  return [
    ...(hasDelay ? [SwitchCmdNew.setDelaySensorForSwitch(channel, delay)] : []),
    ...(hasNewHours
      ? [
          SwitchCmdNew.getCmdRemoveTimerMotionSensor(index_in_root, kind),
          SwitchCmdNew.getCmdSetTimerMotionSensor(index_in_root, start, end, kind),
        ]
      : []),
  ];
}
