import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { sendToDevice } from '../../device/ask';
import { FunctionCustom } from '../../device/FunctionCustom';
import { SwitchCmdNew } from '../../device/frames/SwitchCmdNew';
import { isDeviceSwitchLan } from '../../device/lan/gateway';
import { MqttControlNew } from '../../device/mqtt/send';
import { doorRoad } from './doorRoad';
import { gatewayRoad } from './gatewayRoad';
import type { Hours, Rules, SensorRoad } from './road';
import { switchRoad } from './switchRoad';

export const hoursOf = (channel: DeviceRecord): Hours => ({
  start: channel.timeLinkMotionSensorStart ?? 0,
  end: channel.timeLinkMotionSensorEnd ?? 0,
});
export const isWholeDay = ({ start, end }: Hours) => start === 0 && end === 0;

export const isDoor = ({ root_type }: DeviceRecord) => FunctionCustom.isTypeDoor(root_type);

export function roadTo(channel: DeviceRecord): SensorRoad {
  if (isDeviceSwitchLan(channel.root_type)) return gatewayRoad(channel);
  return isDoor(channel) ? doorRoad(channel) : switchRoad(channel);
}

export const askForSensors = (channel: DeviceRecord) =>
  void sendToDevice(channel, roadTo(channel).questionForSensors());

/**
 * Lets a smoke or door sensor without a gateway drive a channel, or a roller door. Nothing while the address of the
 * sensor is not known. `trigger`: what a door sensor reacts to.
 */
export function linkOpenSensor(
  target: DeviceRecord,
  { root_id, root_type, mac }: DeviceRecord,
  isOn: boolean,
  trigger: number,
): string {
  if (FunctionCustom.isTypeDeviceSmoke(root_type)) {
    const address = FunctionCustom.getMacAddressByRootID(root_id);
    return roadTo(target).linkSmokeSensor?.(address, isOn) ?? '';
  }
  const { root_type: kind, index_in_root } = target;
  return mac ? SwitchCmdNew.setLinkOcsSensor(kind, mac, index_in_root, isOn, trigger, root_id) : '';
}

/** Some roller doors read a link only in the words of switches. */
export function repeatToDoor(door: DeviceRecord, sensor: DeviceRecord, isOn: boolean) {
  const mac = FunctionCustom.getMacAddressByRootID(sensor.root_id);
  const { root_type: kind, index_in_root } = door;
  MqttControlNew.sendCmd(door, SwitchCmdNew.setLinkSmokeSensor(kind, mac, index_in_root, isOn));
}

/** What a channel has to be told, in this order, to treat its sensors in another way. */
export function commandsTo(channel: DeviceRecord, before: Rules, after: Rules): string[] {
  const hasDelay = !equalVal(before.delay, after.delay);
  const hasNewHours = before.start !== after.start || before.end !== after.end;
  if (!hasDelay && !hasNewHours) return [];
  const { setRules, setDelay, setHours } = roadTo(channel);
  if (setRules) return [setRules(after)];
  return [...(hasDelay ? [setDelay(after.delay)] : []), ...(hasNewHours ? setHours(after) : [])];
}
