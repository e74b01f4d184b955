import { useEffect, useRef, useState } from 'react';

/**
 * Counts seconds down to 0. Compares times instead of counting ticks, because timers can pause while the user reads the
 * code in another app.
 */
export function useCountdown(): [seconds: number, start: (seconds: number) => void] {
  const [remaining, setRemaining] = useState(0);
  const timer = useRef<ReturnType<typeof setInterval>>(undefined);
  const start = (seconds: number) => {
    clearInterval(timer.current);
    setRemaining(seconds);
    const end = Date.now() + seconds * 1000;
    timer.current = setInterval(() => {
      const next = Math.max(0, Math.round((end - Date.now()) / 1000));
      setRemaining(next);
      if (next === 0) clearInterval(timer.current);
    }, 1000);
  };
  useEffect(() => () => clearInterval(timer.current), []);
  return [remaining, start];
}
