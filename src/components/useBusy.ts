import { useRef, useState } from 'react';
import { failureOfDecision } from '../app/messages/flash';
import { useIsClosed } from '../app/navigation/useGoBack';

/**
 * Runs one form action at a time and ignores further presses, also while the screen closes after the action. Every control
 * that calls `run` must show `isBusy`; for actions that don't exclude each other, call `useQueue`, or this once for each.
 * Errors are shown in a banner with a retry button. `showOnPage` shows them on the page instead, unless the user has left.
 */
export function useBusy(showOnPage?: (error: unknown) => void) {
  const [isBusy, setBusy] = useState(false);
  const isRunning = useRef(false);
  const isClosed = useIsClosed();
  const run = async (action: () => Promise<unknown>) => {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    const showFailed = failureOfDecision(() => run(action));
    try {
      await action();
      if (isClosed()) return;
    } catch (error) {
      (isClosed() ? showFailed : (showOnPage ?? showFailed))(error);
    }
    isRunning.current = false;
    setBusy(false);
  };
  return { isBusy, run };
}
