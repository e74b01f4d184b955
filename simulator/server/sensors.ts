import { placedOf } from './devices';
import type { Requests } from './request';
import { asUser } from './sessions';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

const two = (value: number) => String(value).padStart(2, '0');
/** "2024-05-04", as a moment that no time zone changes */
const dayOf = (text = '') => Date.parse(`${text}T00:00:00Z`);

/** What the climate was at a moment: warm afternoons, and every few days it changes. */
const climateAt = (time: number) => {
  const hour = (time % DAY) / HOUR;
  const warmth = Math.sin(((hour - 9) / 24) * 2 * Math.PI) * 3 + Math.sin(time / DAY / 2) * 2;
  return { temp: Math.round((25 + warmth) * 10) / 10, humi: Math.round(62 - warmth * 3) };
};

/** One value an hour for a day, else one a day. The future has none yet. */
function history(start: number, end: number) {
  const isDay = start === end;
  const step = isDay ? HOUR : DAY;
  const now = Date.now() - new Date().getTimezoneOffset() * 60_000;
  const times: number[] = [];
  for (let time = start; time <= end + (isDay ? DAY : 0) && time <= now; time += step)
    times.push(time);
  return {
    temp: times.map((time) => climateAt(isDay ? time : time + 14 * HOUR).temp),
    humi: times.map((time) => climateAt(isDay ? time : time + 14 * HOUR).humi),
    labels: times.map((time) => {
      const date = new Date(time);
      return isDay
        ? `${two(date.getUTCHours())}:00`
        : `${two(date.getUTCDate())}/${two(date.getUTCMonth() + 1)}/${date.getUTCFullYear()}`;
    }),
  };
}

export const sensors: Requests = {
  // What Wi-Fi sensors have reported last.
  'Device/getMultiDeviceInfo': asUser(({ world, user, fields }) =>
    (JSON.parse(fields.device_ids ?? '[]') as string[]).map((id) => {
      const { device, channel } = placedOf(world, user, id).row;
      const { model, state, mood } = device;
      return {
        device_id: id,
        state: mood === 'silent' ? '0' : '1',
        version: String(model.version),
        mac: device.id.slice(-12).match(/../g)?.join(':'),
        value: model.value(state, channel),
      };
    }),
  ),
  'Device/getDataChart': asUser(({ world, user, fields }) => {
    placedOf(world, user, fields.device_id);
    return history(dayOf(fields.start), dayOf(fields.end));
  }),
};
