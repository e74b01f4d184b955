import { useEffect, useRef, useState } from 'react';
import { flashMessageShowError } from '../../app/flash';
import type { Id } from '../../app/records';
import type { Place } from '../../store/records';

type Load = (parent: Id) => Promise<{ data?: Place[] | null }>;

/**
 * The places in another one: the wards of a district, for example. Those of the place before are gone at once.
 * `reload` asks for them again when they could not be loaded.
 */
export function usePlaces(load: Load, parent: Id | undefined) {
  const [found, setFound] = useState<{ parent?: Id; places: Place[] }>({ places: [] });
  const current = useRef(parent);
  current.current = parent;
  const reload = async () => {
    if (!parent) return;
    let places: Place[] = [];
    setFound({ places });
    try {
      places = (await load(parent)).data ?? [];
    } catch (error) {
      if (current.current === parent) flashMessageShowError(error);
    }
    if (current.current === parent) setFound({ parent, places });
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each place
  useEffect(() => void reload(), [parent]);
  const isThere = found.parent === parent;
  return { places: isThere ? found.places : [], isLoading: !isThere, reload };
}
