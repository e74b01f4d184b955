import { pause } from '../../app/waiting';

/** ms */
const PAUSE = 800;

/** Tries a request again before it gives up: mostly it is to tell what has already happened on a lock. */
export async function insist<T>(act: () => Promise<T>, attempts = 3): Promise<T> {
  try {
    return await act();
  } catch (error) {
    if (attempts === 1) throw error;
    await pause(PAUSE);
    return insist(act, attempts - 1);
  }
}
