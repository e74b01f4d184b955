import { listOf, testChanges } from '../testChanges';
import { deviceOf } from '../testServer';
import { serverTimersQuery } from './requests';
import { activateTimer, deleteTimer, saveTimer } from './timerHosts';

const lamp = () => deviceOf('Ceiling lamp');
const timers = listOf(
  () => serverTimersQuery(lamp().id),
  ({ alarm_time = '', active }) => `${alarm_time.match(/\d+/g)?.map(Number)} ${active}`,
);
const timerAt = (hour: number) => ({
  repeat: { type: 'daily' as const, hour, minute: 5, week: [], date: new Date() },
  choice: 1,
  isActive: true,
});

testChanges(
  {
    'Alarm/addAlarm': [timers, () => saveTimer(lamp(), timerAt(22), 'server')],
    'Alarm/deactiveAlarm': [timers, () => activateTimer(lamp(), timers.last(), false)],
    'Alarm/deleteMultiAlarm': [timers, () => deleteTimer(lamp(), timers.last())],
  },
  () => saveTimer(lamp(), timerAt(7), 'server'),
);
