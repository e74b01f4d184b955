import { placedOf } from './devices';
import type { Requests } from './request';
import { asUser } from './sessions';

const HOUR = 3_600_000;
const ON = 2;
const OFF = 3;
const OFFLINE = 0;
const ONLINE = 1;

/** "2024-05-04 10:20:30", hours before now */
const ago = (hours: number) => {
  const time = new Date(Date.now() - hours * HOUR);
  const local = new Date(time.getTime() - time.getTimezoneOffset() * 60_000);
  return local.toISOString().slice(0, 19).replace('T', ' ');
};

/** The last three days of any device: switched every two hours, and once without power. */
const events = (who: string) =>
  Array.from({ length: 36 }, (_, index) => {
    const timecreate = ago(2 * index + 0.5);
    if (index === 20) return { type: ONLINE, text_cmd: 'Online', timecreate };
    if (index === 21) return { type: OFFLINE, text_cmd: 'Offline', timecreate };
    return index % 2
      ? { type: ON, text_cmd: `Switched on by ${who}`, timecreate }
      : { type: OFF, text_cmd: `Switched off by ${who}`, timecreate };
  });

export const deviceHistory: Requests = {
  'Device/getSwitchHistory': asUser(({ world, user, fields }) => {
    placedOf(world, user, fields.device_id);
    return events(user.name);
  }),
  'Device/getActionHistory': asUser(({ world, user, fields }) => {
    placedOf(world, user, fields.device_id);
    return [3, 9, 27].map((hours) => ({
      description: `Opened by ${user.name}`,
      action_time: ago(hours),
    }));
  }),
};
