import { useState } from 'react';

/** Like `useState`, but the value and its setter have two names each. */
export function useSetState<T>(initial: T) {
  const [value, setValue] = useState(initial);
  return { value, val: value, setValue, setVal: setValue };
}
