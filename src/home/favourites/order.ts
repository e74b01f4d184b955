import { useState } from 'react';
import type { RootState } from '../../app/store';

/** null until they are known */
export const favouriteScenes = (state: RootState) => state.collection.collectionSuggest;

/** Favourites keep their places; those that are new follow, as they stand among all that can be chosen. */
export const inOrder = (
  known: readonly string[],
  offered: readonly string[],
  chosen: ReadonlySet<string>,
): string[] => {
  const before = new Set(known);
  return [
    ...known.filter((id) => chosen.has(id)),
    ...offered.filter((id) => chosen.has(id) && !before.has(id)),
  ];
};

export interface Choice {
  chosen: ReadonlySet<string>;
  /** the chosen ones in their order */
  ids: string[];
  hasChanges: boolean;
  toggle: (id: string) => void;
  sort: (ids: string[]) => void;
}

/** What a person makes of his favourites before he saves them. */
export function useChoice(favourites: readonly string[], offered: readonly string[]): Choice {
  // What arrives from the server meanwhile must not change what he is working on.
  const [saved] = useState(favourites);
  const [known, setKnown] = useState(favourites);
  const [chosen, setChosen] = useState<ReadonlySet<string>>(() => new Set(favourites));
  const ids = inOrder(known, offered, chosen);
  return {
    chosen,
    ids,
    hasChanges: ids.join() !== saved.join(),
    toggle: (id) =>
      setChosen((before) => {
        const after = new Set(before);
        if (!after.delete(id)) after.add(id);
        return after;
      }),
    // What is not to be seen while he sorts stays, behind the others.
    sort: (sorted) => setKnown([...sorted, ...ids.filter((id) => !sorted.includes(id))]),
  };
}
