const MINUTE = 60_000;

/**
 * The time in the simulated house. It can be turned on, so that nobody has to wait for a timer: every minute in
 * between passes then, too.
 */
export class Clock {
  private ahead = 0;
  private last = Math.floor(Date.now() / MINUTE);
  private listeners: ((now: Date) => void)[] = [];

  now = () => new Date(Date.now() + this.ahead);

  /** Told of every minute that begins. */
  onMinute(act: (now: Date) => void) {
    this.listeners.push(act);
  }

  /** Turns the clock on to the next time that it shows "18:30". */
  turnTo(time: string) {
    const [hour = 0, minute = 0] = time.split(':').map(Number);
    const next = this.now();
    next.setHours(hour, minute, 0, 0);
    if (next <= this.now()) next.setDate(next.getDate() + 1);
    this.ahead = next.getTime() - Date.now();
    this.tick();
  }

  tick() {
    const now = Math.floor(this.now().getTime() / MINUTE);
    while (this.last < now) {
      this.last++;
      const minute = new Date(this.last * MINUTE);
      for (const act of this.listeners) act(minute);
    }
  }
}

const two = (value: number) => String(value).padStart(2, '0');
/** The zone in which the simulator runs, and so its houses: "GMT+07:00". */
export function zoneHere(): string {
  const ahead = -new Date().getTimezoneOffset();
  const minutes = Math.abs(ahead);
  return `GMT${ahead < 0 ? '-' : '+'}${two(Math.floor(minutes / 60))}:${two(minutes % 60)}`;
}

/** "2025-03-03" */
export const dateText = (day: Date) =>
  `${day.getFullYear()}-${two(day.getMonth() + 1)}-${two(day.getDate())}`;
/** so many days from now */
export const dateIn = (days: number) => dateText(new Date(Date.now() + days * 24 * 60 * MINUTE));
/** "18:30" */
export const timeText = (now: Date) => `${two(now.getHours())}:${two(now.getMinutes())}`;

/** Whether "2025-03-03 7:05:00" on these days of the week (Sunday 1), or once without any, is this minute. */
export function isDue(moment: string, days: number[], now: Date): boolean {
  const [date = '', time = ''] = moment.split(' ');
  const [hour, minute] = time.split(':').map(Number);
  const isTime = hour === now.getHours() && minute === now.getMinutes();
  return isTime && (days.length ? days.includes(now.getDay() + 1) : date === dateText(now));
}
