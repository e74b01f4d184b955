import { isNameTooLong } from '../automation/placement';
import type { Condition, Step } from '../automation/records';

/** The first device, scene or time, and how many more there are: "Hall lamp +2". */
function inShort(entries: readonly (Step | Condition)[]): string {
  const names = entries.flatMap((entry) => {
    if ('device' in entry) return [entry.device.name];
    if ('scene' in entry) return [entry.scene.name];
    return 'time' in entry ? [entry.time] : [];
  });
  const [first, ...others] = [...new Set(names)];
  if (first === undefined) return '';
  return others.length > 0 ? `${first} +${others.length}` : first;
}

/** What something new is called until somebody gives it a name: "Hall motion → Hall lamp". */
export function usualName(steps: readonly Step[], conditions: readonly Condition[] = []): string {
  const done = inShort(steps);
  const name = [inShort(conditions), done].filter(Boolean).join(' → ');
  // A gateway has little room for it.
  return conditions.length > 0 && isNameTooLong(name) && done ? done : name;
}
