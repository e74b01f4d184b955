import { equalVal } from '../helpers/values';
import { isRefusal } from '../messages/errors';
import type { Id } from '../records';
import { loadNow, type Query } from './change';

/**
 * Deletes entries of a list with one request. The server refuses it if another user has deleted one of them in the
 * meantime. `request` is then called again with the others.
 */
export async function deleteEntries<T extends Id, R>(
  ids: readonly T[],
  list: Query<{ id: Id }[]>,
  request: (ids: readonly T[]) => Promise<R>,
): Promise<R> {
  try {
    return await request(ids);
  } catch (error) {
    if (!isRefusal(error) || ids.length < 2) throw error;
    const stored = await loadNow(list);
    const left = ids.filter((id) => stored.some((entry) => equalVal(entry.id, id)));
    if (left.length === 0 || left.length === ids.length) throw error;
    return request(left);
  }
}
