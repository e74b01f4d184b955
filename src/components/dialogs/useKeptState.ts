import {
  createContext,
  type Dispatch,
  type SetStateAction,
  useContext,
  useState,
  useSyncExternalStore,
} from 'react';
import { createListeners } from '../../platform/listeners';

export function createKeptValues() {
  const { subscribe, notify } = createListeners();
  const values = new Map<string, unknown>();
  return {
    subscribe,
    read: <T>(name: string, initial: T) => (values.has(name) ? (values.get(name) as T) : initial),
    write(name: string, value: unknown) {
      values.set(name, value);
      notify();
    },
  };
}

/** What the contents of an open dialog or sheet keep while it is hidden. */
export const KeptValues = createContext<ReturnType<typeof createKeptValues> | undefined>(undefined);

/**
 * Like `useState`, but in a dialog or sheet, the value lasts until that closes, also while another page hides it. The
 * name must be unique in the dialog.
 */
export function useKeptState<T>(
  name: string,
  initial: T,
): readonly [T, Dispatch<SetStateAction<T>>] {
  const [own] = useState(createKeptValues);
  const [first] = useState(initial);
  const { subscribe, read, write } = useContext(KeptValues) ?? own;
  const value = useSyncExternalStore(subscribe, () => read(name, first));
  const change = (next: SetStateAction<T>) =>
    write(name, next instanceof Function ? next(read(name, first)) : next);
  return [value, change];
}
