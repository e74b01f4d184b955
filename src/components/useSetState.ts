import { useState } from 'react';

/** One value of a component, under two pairs of names. */
export function useSetState<T>(initial: T) {
  const [value, setValue] = useState(initial);
  return { value, val: value, setValue, setVal: setValue };
}
