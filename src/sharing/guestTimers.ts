import { repeatOf, timeText } from '../alarms/repeat';
import {
  deleteAlarms,
  getDecodeCmdValueSaveByType,
  getListAlarmDevice,
  isOn,
} from '../alarms/requests';
import { actionText } from '../alarms/timerHosts';
import { confirm } from '../app/alert';
import { flashMessageShowError } from '../app/flash';
import { parseJson } from '../app/helpers/json';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import { translate } from '../app/texts/translate';
import { getDeviceInfoApi } from '../device/inDevice';
import { getDeviceById } from '../device/lookup';
import { ignoreFailure } from '../platform/ignoreFailure';
import type { Person } from './person';
import { getInfoByPhone } from './requests';

interface Limited {
  device: Pick<DeviceRecord, 'id'>;
  person: Person;
}

/** The timers for a device that this user has set. The command of a timer contains their id. */
async function timersBy({ device: { id }, person }: Limited) {
  const device = getDeviceById(id) ?? (await getDeviceInfoApi(id)).data;
  const timers = ((await getListAlarmDevice({ id })).data ?? []).filter(isOn);
  if (timers.length === 0) return [];
  const userId = person.id ?? (await getInfoByPhone(person.phone || (person.email ?? ''))).data.id;
  return timers
    .filter(({ value }) => {
      const command = parseJson<{ u?: Numeric } | null>(getDecodeCmdValueSaveByType(device, value));
      return equalVal(command?.u, userId);
    })
    .map((timer) => ({
      device,
      id: timer.id,
      text: `${device.name}: ${timeText(repeatOf(timer))}, ${actionText(device, timer)}`,
    }));
}

/**
 * Asks the owner whether to delete the timers of guests who may no longer control a device at any time. The server runs
 * timers without checking the permissions of the user who has set them.
 */
export async function reviewTimers(changes: readonly Limited[]) {
  const timers = (
    await Promise.all(changes.map((change) => timersBy(change).catch(ignoreFailure)))
  ).flatMap((found) => found ?? []);
  if (timers.length === 0) return;
  const isSure = await confirm({
    title: translate('share.timersQuestion'),
    message: [translate('share.timersLeft'), ...timers.map(({ text }) => text)].join('\n'),
    ok: translate('delete'),
    cancel: translate('share.keepTimers'),
    destructive: true,
  });
  if (!isSure) return;
  for (const device of new Set(timers.map((timer) => timer.device)))
    await deleteAlarms(
      device,
      timers.filter((timer) => timer.device === device).map(({ id }) => id),
    ).catch(flashMessageShowError);
}
