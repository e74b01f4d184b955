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
    const startedAt = Date.now();
    timer.current = setInterval(() => {
      // Ends the countdown if the phone's clock is corrected meanwhile, in either direction.
      const elapsed = Math.abs(Date.now() - startedAt) / 1000;
      const next = Math.max(0, Math.round(seconds - elapsed));
      setRemaining(next);
      if (next === 0) clearInterval(timer.current);
    }, 1000);
  };
  useEffect(() => () => clearInterval(timer.current), []);
  return [remaining, start];
}
