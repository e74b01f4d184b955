import { useState } from 'react';
import { failureOfDecision } from '../app/messages/flash';
import { createQueue } from '../platform/createQueue';

/**
 * Runs the user's actions one after the other, such as changes of a list's entries. Unlike `useBusy`, it ignores none.
 * Errors are shown in a banner with a retry button.
 */
export function useQueue() {
  const [queue] = useState(createQueue);
  const [waiting, setWaiting] = useState(0);
  const run = async (action: () => Promise<unknown>) => {
    setWaiting((count) => count + 1);
    const showFailed = failureOfDecision(() => run(action));
    try {
      await queue(action);
    } catch (error) {
      showFailed(error);
    } finally {
      setWaiting((count) => count - 1);
    }
  };
  return { isBusy: waiting > 0, run };
}
