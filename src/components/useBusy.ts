import { useRef, useState } from 'react';
import { showFailure } from '../app/flash';

/**
 * Runs one action of a form at a time: presses meanwhile do nothing, and what fails is told in a banner,
 * which can try it again. What was typed stays.
 */
export function useBusy(tell?: (error: unknown) => void) {
  const [isBusy, setBusy] = useState(false);
  const isRunning = useRef(false);
  const run = async (action: () => Promise<unknown>) => {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    try {
      await action();
    } catch (error) {
      if (tell) tell(error);
      else showFailure(error, () => run(action));
    } finally {
      isRunning.current = false;
      setBusy(false);
    }
  };
  return { isBusy, run };
}
