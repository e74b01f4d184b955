import { useId, useState } from 'react';

interface Opening<Entry> {
  /** Counts how often the dialog has been opened. */
  key: number;
  /** What the dialog is about; undefined while it is closed */
  entry?: Entry;
  isBusy?: boolean;
}

/**
 * The state of a dialog. Users can leave a slow change and open the dialog again, for the same entry or another one, so
 * `close` and `whileBusy` only affect the opening in which they were called. If the dialog has a state of its own, pass
 * it the `key`: it then starts anew each time.
 */
export function useDialog<Entry = true>() {
  const id = useId();
  const [opening, setOpening] = useState<Opening<Entry>>({ key: 0 });
  const { key, entry, isBusy = false } = opening;
  const change = (changes: Partial<Opening<Entry>>) =>
    setOpening((now) => (now.key === key ? { ...now, ...changes } : now));
  return {
    // Contains the id because a page can have several dialogs.
    key: `${id} ${key}`,
    entry,
    isOpen: entry !== undefined,
    isBusy,
    open: (next: Entry) => setOpening((now) => ({ key: now.key + 1, entry: next })),
    close: () => change({ entry: undefined }),
    /** Marks the dialog as busy until a change has ended. */
    async whileBusy<Result>(changing: Promise<Result>) {
      change({ isBusy: true });
      try {
        return await changing;
      } finally {
        change({ isBusy: false });
      }
    },
  };
}
