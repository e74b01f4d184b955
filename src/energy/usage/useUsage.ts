import { useEffect, useState } from 'react';
import { flashMessageShowError } from '../../app/flash';
import type { Query } from './shown';
import { loadUsage, type Usage } from './usage';

/**
 * What a device has counted in some time. Nothing is shown of another time while it loads; `round` asks anew for the
 * same.
 */
export function useUsage(rootId: string, query: Query, round = 0) {
  const wanted = JSON.stringify([rootId, query]);
  const [known, setKnown] = useState<{ of: string; usage: Usage | null }>();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new round asks again
  useEffect(() => {
    let isCurrent = true;
    const [id, asked] = JSON.parse(wanted);
    loadUsage(id, asked).then(
      (usage) => isCurrent && setKnown({ of: wanted, usage }),
      (error) => {
        if (!isCurrent) return;
        setKnown({ of: wanted, usage: null });
        flashMessageShowError(error);
      },
    );
    return () => {
      // Another time is on its way.
      isCurrent = false;
    };
  }, [wanted, round]);
  const isLoading = known?.of !== wanted;
  return { usage: isLoading ? null : (known?.usage ?? null), isLoading };
}
