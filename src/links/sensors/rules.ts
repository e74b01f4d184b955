import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { getDeviceById } from '../../device/lookup';
import { tellLink } from '../ask';
import type { LinkedSensorEntry } from '../records';
import { commandsTo, hoursOf, roadTo } from './commands';
import { isStairSensor, type Rules } from './road';
import { questionForHours } from './switchRoad';

/** seconds, as switches have it before anybody sets another one */
const USUAL_DELAY = 30;

/** How a channel treats its sensors, as far as it has told. */
export function rulesOf(channel: DeviceRecord): Rules {
  const { listSensorLink, listLinkSensorFromHS } = appStore.getState().link;
  const told = [...listSensorLink, ...listLinkSensorFromHS].find(
    ({ device, delay }) => device.id === channel.id && delay !== undefined,
  );
  return { ...hoursOf(getDeviceById(channel.id) ?? channel), delay: told?.delay ?? USUAL_DELAY };
}

/** Switches that are told all rules at once would lose what this phone does not know: they are asked before. */
async function presentRules(channel: DeviceRecord): Promise<Rules | null> {
  const { setRules, questionForSensors } = roadTo(channel);
  if (setRules)
    for (const command of [questionForHours(channel), questionForSensors()])
      if (!(await tellLink({ device: channel, command }))) return null;
  return rulesOf(channel);
}

async function tellAll(device: DeviceRecord, commands: readonly string[]) {
  for (const command of commands) if (!(await tellLink({ device, command }))) return false;
  return true;
}

/** True once the switch has taken them all; otherwise the person has been told why not. */
export async function changeRules(channel: DeviceRecord, change: Partial<Rules>): Promise<boolean> {
  const now = await presentRules(channel);
  return !!now && tellAll(channel, commandsTo(channel, now, { ...now, ...change }));
}

/** A sensor no longer drives a channel. Whatever else it drives at the same switch stays. */
export async function endLink(channel: DeviceRecord, sensor: LinkedSensorEntry): Promise<boolean> {
  const { setRules, unlink } = roadTo(channel);
  if (!setRules || !isStairSensor(sensor))
    return tellLink({ device: channel, command: unlink(sensor) });
  const rules = await presentRules(channel);
  return !!rules && tellLink({ device: channel, command: setRules(rules, [sensor.id_mac]) });
}
