import { refused, temporary } from '../app/messages/errors';
import { addJob } from '../app/outbox/outbox';
import type { Id } from '../app/records';
import { loadNow } from '../app/server/change';
import { noReply } from '../app/server/httpClient';
import { queryClient } from '../app/server/queryClient';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { changeDevice } from '../device/changes/changeDevice';
import { targetOf } from '../device/house/loaded';
import { dataOf, listOf, testChanges, wait } from '../testChanges';
import { deviceOf } from '../testServer';
import { apiAddAlarmAutoLockDoor, autoLockSettingIn, deleteAlarmAutoDoor } from './doors/autoLock';
import { closeWarningQuery, deleteCloseWarning, saveCloseWarning } from './doors/closeWarning';
import { deleteLoop, saveLoop } from './loops/loops';
import { type LoopTimer, newLoop } from './loops/records';
import { changeLoop, loopsQuery } from './loops/serverLoops';
import { deleteQuickTimer, getDiffTimeQuickAlarm, saveQuickTimer } from './quick/quickTimers';
import type { AlarmRecord } from './records';
import { isQuickTimer } from './reportedTimers';
import { deleteAlarms, serverTimersQuery } from './requests';
import { activateTimer, deleteTimers, saveTimer } from './timerHosts';

const lamp = () => deviceOf('Ceiling lamp');
/** a door that already locks automatically and has a warning */
const shop = () => deviceOf('Shop door');
const garage = () => deviceOf('Garage door');

const textOf = ({ alarm_time = '', active = 1 }: AlarmRecord) =>
  `${alarm_time.match(/\d+/g)?.slice(0, 5).map(Number)} ${active}`;
const timersOf = (device: typeof lamp) => listOf(() => serverTimersQuery(device().id), textOf);
const timers = timersOf(lamp);
const shopTimers = timersOf(shop);
const loops = listOf(
  () => loopsQuery(lamp().id) as never,
  ({ start }: { id: Id; start: number }) => start,
);
const warningOf = (door: typeof shop) =>
  dataOf(
    () => closeWarningQuery(door().id),
    ({ time }) => [time],
  );

const timerAt = (hour: number) => ({
  repeat: { type: 'daily' as const, hour, minute: 5, week: [], date: new Date() },
  choice: 1,
});
const early = { hour: 6, minute: 5 };
const late = { hour: 22, minute: 5 };
const later = { hour: 23, minute: 5 };
/** A cycle timer that isn't due now */
const loopAt = (start: number) => ({
  ...newLoop(),
  isForever: false,
  start,
  end: start + 1,
  week: [],
  date: '2040-01-01',
});

testChanges(
  {
    'Alarm/addAlarm': [timers, () => saveTimer(lamp(), timerAt(22), 'server')],
    'Alarm/addAlarm: quick timer': [timers, () => saveQuickTimer(lamp(), 5, 'on')],
    'Alarm/updateAlarm': [
      timers,
      () => saveTimer(lamp(), { ...timerAt(23), known: timers.last() }, 'server'),
    ],
    'Alarm/deactiveAlarm': [timers, () => activateTimer(lamp(), timers.last(), false)],
    'Alarm/activeAlarm': [shopTimers, () => activateTimer(shop(), shopTimers.last(), true)],
    'Alarm/deleteMultiAlarm': [timers, () => deleteTimers(lamp(), [timers.last()])],
    'Alarm/addSecurityDoor': [
      timersOf(garage),
      () => apiAddAlarmAutoLockDoor(garage(), late, early),
    ],
    'Alarm/updateSecurityDoor': [
      shopTimers,
      () => apiAddAlarmAutoLockDoor(shop(), later, early, autoLockSettingIn(shopTimers.all())),
    ],
    'Alarm/deleteSecurityDoor': [shopTimers, () => deleteAlarmAutoDoor(shop())],
    'Alarm/setTimeWarningCloseDoor': [warningOf(garage), () => saveCloseWarning(garage(), '21:15')],
    'Alarm/deleteTimeWarningCloseDoor': [warningOf(shop), () => deleteCloseWarning(shop())],
    'Alarm/addTimerLoop': [loops, () => saveLoop(lamp(), loopAt(60), [])],
    'Alarm/updateTimerLoop': [
      loops,
      () => saveLoop(lamp(), { ...loopAt(120), id: loops.last().id as never }, []),
    ],
    'Alarm/deleteTimerLoop': [loops, () => deleteLoop(lamp(), loops.last() as never)],
  },
  async () => {
    appStore.dispatch(changeDevice(lamp(), { status: 1 }));
    await saveTimer(lamp(), timerAt(7), 'server');
    await apiAddAlarmAutoLockDoor(shop(), late, early);
    await saveTimer(shop(), { ...timerAt(8), choice: 'lock' }, 'server');
    const timer = (await queryClient.fetchQuery(serverTimersQuery(shop().id))).at(-1);
    if (timer) await activateTimer(shop(), timer, false);
    await saveCloseWarning(shop(), '20:00');
    await saveLoop(lamp(), loopAt(30), []);
  },
);

test('reports that the server refuses a new timer, although the same one exists but is off', async () => {
  const stored = () => loadNow(serverTimersQuery(lamp().id));
  const [known] = await stored();
  const add = () => {
    jest.spyOn(RequestClient, 'asUser').mockRejectedValueOnce(refused('alarm.changed'));
    return saveTimer(lamp(), timerAt(7), 'server');
  };
  await expect(add()).resolves.toBeUndefined();
  await activateTimer(lamp(), known as AlarmRecord, false);
  await expect(add()).rejects.toMatchObject({ is: 'refused' });
});

test('does not overwrite a timer that another user has changed while it was being edited', async () => {
  const stored = async () => (await loadNow(serverTimersQuery(lamp().id)))[0] as AlarmRecord;
  const known = await stored();
  const edit = (hour: number) => saveTimer(lamp(), { ...timerAt(hour), known }, 'server');
  // The user may save the same editor twice.
  await edit(8);
  await edit(9);
  const { id, alarm_type, value = '' } = known;
  const alarm_time = '2040-01-01 11:05';
  await RequestClient.asUser(ApiUrlTable.urlUpdateAlarm(), {
    alarm_id: id,
    alarm_type,
    alarm_week: '[1]',
    value,
    alarm_time,
  });
  await expect(edit(10)).rejects.toThrow(translate('alarm.changed'));
  expect((await stored()).alarm_time).toContain('11:');
  await deleteAlarms(lamp(), [known.id]);
  await expect(edit(10)).rejects.toThrow(translate('alarm.gone'));
});

test('a quick timer that is set twice on a slow network only runs at the last time', async () => {
  /** Timers have no seconds, so up to two minutes can be missing. */
  const hours = async () =>
    (await loadNow(serverTimersQuery(lamp().id)))
      .filter(isQuickTimer)
      .map((timer) => Math.round(getDiffTimeQuickAlarm(timer) / 3600));
  await Promise.all([saveQuickTimer(lamp(), 60, 'on'), saveQuickTimer(lamp(), 180, 'on')]);
  expect(await hours()).toEqual([3]);
  await Promise.all([saveQuickTimer(lamp(), 60, 'on'), deleteQuickTimer(lamp())]);
  expect(await hours()).toEqual([]);
});

test('recognises a new cycle timer by everything that the user has chosen', async () => {
  const stored = () => loadNow(loopsQuery(lamp().id));
  const known = await stored();
  // Another phone adds a cycle timer for the same hours.
  await saveLoop(lamp(), { ...loopAt(60), onTime: 600 }, known);
  jest.spyOn(RequestClient, 'asUser').mockRejectedValueOnce(noReply());
  void saveLoop(lamp(), loopAt(60), known);
  await wait(60_000);
  expect((await stored()).map(({ onTime }) => onTime)).toEqual([60, 600, 60]);
});

test('renews the commands of a cycle timer although a request is lost, and the server does not list them', async () => {
  const [loop] = (await loadNow(loopsQuery(lamp().id))) as [LoopTimer];
  const request = jest.spyOn(RequestClient, 'asUser');
  request.mockRejectedValueOnce(temporary('error_load_data'));
  await addJob(changeLoop, { ...targetOf(lamp()), loop });
  const updates = request.mock.calls.filter(([url]) => url === ApiUrlTable.urlUpdateTimerLoop());
  expect(updates).toHaveLength(2);
});

test('does not overwrite a cycle timer that another user has changed while it was being edited', async () => {
  const stored = async () => (await loadNow(loopsQuery(lamp().id)))[0] as LoopTimer;
  const opened = await stored();
  await RequestClient.asUser(ApiUrlTable.urlUpdateTimerLoop(), {
    alarm_id: opened.id ?? '',
    time_turn_on: 600,
  });
  const edit = () => saveLoop(lamp(), { ...opened, offTime: 900 }, [], opened);
  await expect(edit()).rejects.toThrow(translate('alarm.changed'));
  expect((await stored()).onTime).toBe(600);
  await RequestClient.asUser(ApiUrlTable.urlDeleteTimerLoop(), { alarm_id: opened.id ?? '' });
  await expect(edit()).rejects.toThrow(translate('alarm.gone'));
});

test('replaces a single lock time, or the door would also unlock at the old time', async () => {
  const stored = () => loadNow(serverTimersQuery(garage().id));
  await apiAddAlarmAutoLockDoor(garage(), late, early);
  const lock = autoLockSettingIn(await stored())?.lock;
  await deleteAlarms(garage(), [lock?.id ?? '']);
  await apiAddAlarmAutoLockDoor(garage(), late, later, autoLockSettingIn(await stored()));
  const times = (await stored()).map(({ alarm_time }) => alarm_time?.split(' ')[1]);
  expect(times).toEqual(['22:05:00', '23:05:00']);
});

test('does not add a second pair of lock times if another user has added one in the meantime', async () => {
  const stored = async () =>
    (await loadNow(serverTimersQuery(garage().id))).map(({ alarm_time }) => alarm_time);
  const entry = (alarm_type: string, hour: string) => ({
    alarm_type,
    alarm_week: '[1, 2, 3, 4, 5, 6, 7]',
    alarm_time: `2040-01-01 ${hour}:05`,
    value: '{}',
  });
  await RequestClient.asUser(ApiUrlTable.addAlarmSecurityDoor(), {
    device_id: garage().id,
    alarm: JSON.stringify([entry('lock_door', '21'), entry('unlock_door', '05')]),
  });
  const before = await stored();
  const add = () => apiAddAlarmAutoLockDoor(garage(), late, later);
  await expect(add()).rejects.toThrow(translate('alarm.changed'));
  expect(await stored()).toEqual(before);
  // Both users have chosen the same times.
  await apiAddAlarmAutoLockDoor(garage(), { hour: 21, minute: 5 }, { hour: 5, minute: 5 });
  // Only this phone has changed the pair since.
  await apiAddAlarmAutoLockDoor(garage(), late, early);
  expect((await stored()).map((time) => time?.split(' ')[1])).toEqual(['22:05:00', '06:05:00']);
});

test('deletes all chosen timers, although another user has just deleted one of them', async () => {
  const stored = () => loadNow(serverTimersQuery(lamp().id));
  await saveTimer(lamp(), timerAt(9), 'server');
  await saveTimer(lamp(), timerAt(10), 'server');
  const chosen = await stored();
  await RequestClient.asUser(ApiUrlTable.urlDeleteMultiAlarm(), {
    alarm_id: JSON.stringify([chosen[0]?.id]),
  });
  await deleteTimers(lamp(), chosen);
  expect(await stored()).toEqual([]);
});
