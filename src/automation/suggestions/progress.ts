import type { Id } from '../../app/records';
import { currentUser } from '../../app/session';
import { getLocalStorage, removeText, setLocalStorage } from '../../app/storage';

/** Which ready-made proposals a person has taken or does not need. It belongs to the person, not to a house. */
export interface SuggestCollectionState {
  /** there is nothing left to propose */
  isComplete: boolean;
  listTypeSuggest: Record<string, { isComplete: boolean }>;
}

export const getSuggestStorageKey = (base: string, id: Id) => `${base}_${id}`;

function stateOf(kinds: readonly string[], isDone: (kind: string) => boolean) {
  return {
    isComplete: kinds.every(isDone),
    listTypeSuggest: Object.fromEntries(kinds.map((kind) => [kind, { isComplete: isDone(kind) }])),
  } satisfies SuggestCollectionState;
}

/** The progress with one sort of proposals, kept in the phone for each person. */
export function suggestProgress(
  baseKey: string,
  kinds: readonly string[],
  publish: (state: SuggestCollectionState) => void,
) {
  const keyOf = (userId: Id) => getSuggestStorageKey(baseKey, userId);
  function save(state: SuggestCollectionState) {
    publish(state);
    const user = currentUser();
    if (user) void setLocalStorage(keyOf(user.id), state).catch(() => {});
  }
  return {
    async load(userId: Id) {
      const stored = await getLocalStorage<Partial<SuggestCollectionState>>(keyOf(userId));
      if (currentUser()?.id !== userId) return;
      publish(stateOf(kinds, (kind) => !!stored?.listTypeSuggest?.[kind]?.isComplete));
    },
    /** All is proposed again to whoever is signed in. */
    async forget() {
      const user = currentUser();
      if (!user) return;
      await removeText(keyOf(user.id));
      publish(stateOf(kinds, () => false));
    },
    /** These need not be proposed any more. */
    complete(known: SuggestCollectionState | null, done: readonly string[]) {
      const isDone = (kind: string) => !!known?.listTypeSuggest[kind]?.isComplete;
      if (!known || done.every(isDone)) return;
      save(stateOf(kinds, (kind) => isDone(kind) || done.includes(kind)));
    },
  };
}
