import { useCallback } from 'react';
import { useFetched } from '../../components/fetched/useFetched';
import type { Query } from './shown';
import { loadUsage } from './usage';

/** What a device has counted in some time. */
export function useUsage(rootId: string, query: Query) {
  const wanted = JSON.stringify([rootId, query]);
  return useFetched(
    useCallback(() => {
      const [id, asked] = JSON.parse(wanted);
      return loadUsage(id, asked);
    }, [wanted]),
  );
}
