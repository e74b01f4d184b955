import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';
import { flashMessageShowError } from '../app/flash';

export interface Fetched<T> {
  /** none before the first answer */
  data?: T;
  isLoading: boolean;
  reload: () => Promise<void>;
}

/**
 * What a screen has asked the server for: anew whenever it comes into sight, and with `reload`. `fetch` stays
 * the same between drawings.
 */
export function useFetched<T>(fetch: () => Promise<T>): Fetched<T> {
  const [data, setData] = useState<T>();
  const [isLoading, setLoading] = useState(true);
  const newest = useRef<Promise<T>>(undefined);
  const reload = useCallback(async () => {
    setLoading(true);
    const question = fetch();
    newest.current = question;
    const isNewest = () => newest.current === question;
    try {
      const answer = await question;
      if (isNewest()) setData(answer);
    } catch (error) {
      if (isNewest()) flashMessageShowError(error);
    }
    if (isNewest()) setLoading(false);
  }, [fetch]);
  useFocusEffect(
    useCallback(() => {
      reload();
    }, [reload]),
  );
  return { data, isLoading, reload };
}
