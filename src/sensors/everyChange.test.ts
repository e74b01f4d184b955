import { refused } from '../app/messages/errors';
import { loadNow } from '../app/server/change';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { translate } from '../app/texts/translate';
import { listOf, testChanges } from '../testChanges';
import { deviceOf } from '../testServer';
import {
  activateAlarmThief,
  addAlarmThief,
  deleteAlarmThief,
  entriesOf,
  isPair,
  schedulesQuery,
  type ThiefSchedule,
  timeOf,
  updateAlarmThief,
} from './antiTheft/schedules';

const alarmId = () => deviceOf('House alarm').id;
const schedules = listOf(
  () => schedulesQuery(alarmId()),
  (entry) => isPair(entry) && `${entry.alarm.map(timeOf)} ${entry.active}`,
);
const last = () => schedules.last() as ThiefSchedule;
const times = (start: string) => ({ start, stop: '06:00', mode: 1 });

testChanges(
  {
    'Thief/addAlarm': [schedules, () => addAlarmThief(alarmId(), entriesOf(times('22:00')))],
    'Thief/updateAlarm': [
      schedules,
      () => updateAlarmThief(alarmId(), last(), entriesOf(times('23:00'), last().alarm)),
    ],
    'Thief/updateAlarm: turn off': [schedules, () => activateAlarmThief(alarmId(), last(), false)],
    'Thief/deleteAlarm': [schedules, () => deleteAlarmThief(alarmId(), last().alarm_slot)],
  },
  () => addAlarmThief(alarmId(), entriesOf(times('21:00'))),
);

test('reports that the server refuses new guard hours, although the same ones exist but are off', async () => {
  const add = () => {
    jest.spyOn(RequestClient, 'asUser').mockRejectedValueOnce(refused('alarm.changed'));
    return addAlarmThief(alarmId(), entriesOf(times('21:00')));
  };
  await expect(add()).resolves.toEqual({});
  const [known] = await loadNow(schedulesQuery(alarmId()));
  await activateAlarmThief(alarmId(), known as ThiefSchedule, false);
  await expect(add()).rejects.toMatchObject({ is: 'refused' });
});

test('does not restore guard hours from before another phone changed them', async () => {
  const newest = async () =>
    (await loadNow(schedulesQuery(alarmId()))).filter(isPair).at(-1) as ThiefSchedule;
  const shown = await newest();
  const edit = (start = '20:00') =>
    updateAlarmThief(alarmId(), shown, entriesOf(times(start), shown.alarm));
  // The user may save the same editor twice.
  await edit('19:00');
  await edit('18:00');
  await RequestClient.asUser(ApiUrlTable.urlUpdateAlarmThief(), {
    alarm: JSON.stringify(entriesOf(times('17:00'), shown.alarm)),
  });
  await expect(edit()).rejects.toThrow(translate('alarm.changed'));
  await activateAlarmThief(alarmId(), shown, false);
  const { active, alarm } = await newest();
  expect([Number(active), ...alarm.map(timeOf)]).toEqual([0, '17:00', '06:00']);
});
