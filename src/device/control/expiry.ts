import { myToken } from '../../app/session';
import { isOlderThan } from '../../app/time/time';

/** ms; longer than the app waits for anything. An older command was suspended with the app. */
const MAX_AGE = 20_000;

/**
 * Call this when the user decides something for a device. The result tells whether it's too late to send a command that had
 * to wait: the user has signed out, or the phone has suspended the app in the meantime. Otherwise, a garage door would open
 * when the user opens the app hours later. `planned`: ms that the command was meant to wait.
 */
export function watchExpiry(): (planned?: number) => boolean {
  const start = Date.now();
  const session = myToken();
  return (planned = 0) => myToken() !== session || isOlderThan(start, planned + MAX_AGE);
}
