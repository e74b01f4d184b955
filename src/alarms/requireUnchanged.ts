import { equalVal } from '../app/helpers/values';
import { gone } from '../app/messages/errors';
import type { Numeric } from '../app/records';
import { isUnchangedByOthers } from '../app/server/ownContents';

/**
 * Finds a timer in the current list. Rejects if another phone has deleted or changed it since the user opened it. `entry`:
 * its name for `rememberContent`
 */
export function requireUnchanged<T extends { id?: Numeric }>(
  entry: string,
  opened: T,
  list: readonly T[],
  contentOf: (timer: T) => string,
): T {
  const now = list.find(({ id }) => equalVal(id ?? '', opened.id ?? ''));
  if (!now) throw gone('alarm.gone');
  if (!isUnchangedByOthers(entry, contentOf(opened), contentOf(now))) throw gone('alarm.changed');
  return now;
}
