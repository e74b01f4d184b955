import { currentHouse } from './session';

// The time that counts for timers, for hours in which something is allowed, and for the clocks of devices. It goes
// by the server's clock and the zone of the house, wherever the phone is and whatever its clock was set to.

const MINUTE = 60_000;

/** ms by which the server's clock is ahead of the phone's; 0 until the server has told */
let ahead = 0;

/** Learns the hour from the `Date` of an answer, which counts whole seconds. */
export function hearServerTime(date: string | null | undefined) {
  const time = Date.parse(date ?? '');
  if (Number.isNaN(time)) return;
  const heard = time - Date.now();
  // The way of the answer is no reason to turn a clock.
  if (Math.abs(heard - ahead) > 2000) ahead = Math.abs(heard) > 2000 ? heard : 0;
}

/** ms since 1970, by the server's clock */
export const serverNow = (): number => Date.now() + ahead;

/** Minutes by which clocks at the house on screen are ahead of Greenwich; undefined when nobody has told. */
export function houseOffset(): number | undefined {
  const [, sign, hours, minutes] =
    /^GMT([+-])(\d\d?):(\d\d)$/.exec(currentHouse()?.timezone ?? '') ?? [];
  if (!sign) return undefined;
  return (sign === '-' ? -1 : 1) * (Number(hours) * 60 + Number(minutes));
}

/** The clock on the wall at the house at a moment (ms): its hours, minutes and day are read as those of any local date. */
export function clockAt(moment: number): Date {
  const offset = houseOffset();
  if (offset === undefined) return new Date(moment);
  const there = new Date(moment + offset * MINUTE);
  return new Date(
    there.getUTCFullYear(),
    there.getUTCMonth(),
    there.getUTCDate(),
    there.getUTCHours(),
    there.getUTCMinutes(),
    there.getUTCSeconds(),
    there.getUTCMilliseconds(),
  );
}

/** The moment (ms) at which the clock on the wall shows this. */
export function momentOf(clock: Date): number {
  const offset = houseOffset();
  if (offset === undefined) return clock.getTime();
  const shown = Date.UTC(
    clock.getFullYear(),
    clock.getMonth(),
    clock.getDate(),
    clock.getHours(),
    clock.getMinutes(),
    clock.getSeconds(),
    clock.getMilliseconds(),
  );
  return shown - offset * MINUTE;
}

export const houseNow = (): Date => clockAt(serverNow());
