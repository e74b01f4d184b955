import { deleteLoop } from '../alarms/loops/loops';
import { getListTimer, hasServerLoops } from '../alarms/loops/serverLoops';
import { repeatOf, timeText } from '../alarms/repeat';
import {
  deleteAlarms,
  getDecodeCmdValueSaveByType,
  getListAlarmDevice,
  isOn,
} from '../alarms/requests';
import { actionText } from '../alarms/timerHosts';
import { parseJson } from '../app/helpers/json';
import { equalVal } from '../app/helpers/values';
import { confirm } from '../app/messages/alert';
import type { DeviceRecord, Numeric } from '../app/records';
import { translate } from '../app/texts/translate';
import { getDeviceInfoApi } from '../device/changes/inDevice';
import { familyOf } from '../device/family/family';
import { getDeviceById } from '../device/records/lookup';
import { distinctName } from '../device/records/state';
import { createQueue } from '../platform/createQueue';
import { ignoreFailure } from '../platform/ignoreFailure';
import { accountsOf, hasControl } from './deviceUsers';
import type { AccessChange, Person } from './person';
import { attempt } from './report';

interface Limited {
  device: Pick<DeviceRecord, 'id'>;
  person: Person;
}

/** The timers for a device that this user has set. The commands of timers contain their id. */
async function timersBy({ device: { id }, person }: Limited) {
  const timers = ((await getListAlarmDevice({ id })).data ?? []).filter(isOn);
  const known = getDeviceById(id);
  // The device itself may have to stop a cycle, so leave out those in other houses.
  const loops = known && hasServerLoops(known) ? await getListTimer(known) : [];
  if (timers.length + loops.length === 0) return [];
  const device = known ?? (await getDeviceInfoApi(id)).data;
  const userId = person.id ?? (await accountsOf([person]))[0]?.id;
  const own = timers.filter(({ value }) => {
    const command = parseJson<{ u?: Numeric } | null>(getDecodeCmdValueSaveByType(device, value));
    return equalVal(command?.u, userId);
  });
  const name = distinctName(device);
  return [
    ...own.map((timer) => ({
      text: `${name}: ${[timeText(repeatOf(timer)), actionText(device, timer)].filter(Boolean).join(', ')}`,
      remove: () => deleteAlarms(device, [timer.id]),
    })),
    ...loops
      .filter((loop) => equalVal(loop.userId, userId))
      .map((loop) => ({
        text: `${name}: ${translate('timerLoop.listTimerLoop')}`,
        remove: () => deleteLoop(device, loop),
      })),
  ];
}

type Search = ReturnType<typeof timersBy>;

/**
 * Like `timersBy`, but without the timers of users who may still control the device, because its house or the device
 * alone is also shared with them.
 */
async function timersLeftBy(change: AccessChange): Search {
  if (!familyOf(change.device.root_type)?.timers) return [];
  const timers = await timersBy(change);
  return timers.length > 0 && (await hasControl(change)) ? [] : timers;
}

/** Asks the owner whether to delete the timers of users who have just lost the permission to control devices. */
export const reviewTimersLeft = (changes: readonly AccessChange[]) =>
  askToDelete(changes, timersLeftBy);

/** Asks the owner whether to delete the timers of guests who may now only control a device during certain hours. */
export const reviewTimers = (changes: readonly Limited[]) => askToDelete(changes, timersBy);

/** Devices whose timers are loaded at once. A house can have hundreds, and the user's own requests must not wait. */
const PARALLEL_SEARCHES = 3;

/** The server runs timers without checking the permissions of the user who has set them. */
async function askToDelete<Change>(changes: readonly Change[], find: (change: Change) => Search) {
  const queues = Array.from({ length: PARALLEL_SEARCHES }, createQueue);
  const found = await Promise.all(
    changes.map((change, index) =>
      queues[index % PARALLEL_SEARCHES]?.(() => find(change)).catch(ignoreFailure),
    ),
  );
  const timers = found.flatMap((some) => some ?? []);
  if (timers.length === 0) return;
  const isSure = await confirm({
    title: translate('share.timersQuestion'),
    message: [translate('share.timersLeft'), ...timers.map(({ text }) => text)].join('\n'),
    ok: translate('delete'),
    cancel: translate('share.keepTimers'),
    destructive: true,
  });
  if (!isSure) return;
  await attempt(() => Promise.all(timers.map(({ remove }) => remove())));
}
