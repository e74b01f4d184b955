import { useEffect, useRef, useState } from 'react';
import { flashMessageShowError } from '../../app/flash';
import type { Id } from '../../app/records';
import type { Place } from '../../store/records';

/**
 * The places in another one: the wards of a district, for example. Those of the place before are gone at once.
 * `reload` asks for them again when they could not be loaded.
 */
export function usePlaces(
  load: (parent: Id) => Promise<{ data?: Place[] | null }>,
  parent: Id | undefined,
): [places: Place[], reload: () => void] {
  const [found, setFound] = useState<{ parent?: Id; places: Place[] }>({ places: [] });
  const current = useRef(parent);
  current.current = parent;
  const reload = () => {
    if (!parent) return;
    load(parent).then(
      ({ data }) =>
        setFound((known) => (current.current === parent ? { parent, places: data ?? [] } : known)),
      (error) => current.current === parent && flashMessageShowError(error),
    );
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each place
  useEffect(reload, [parent]);
  return [found.parent === parent ? found.places : [], reload];
}
