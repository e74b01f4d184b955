import { notifyManager } from '@tanstack/react-query';
import { useSyncExternalStore } from 'react';
import { inTurn } from '../../app/server/change';
import { createListeners } from '../../platform/listeners';

interface Choice<V> {
  value: V;
}

/** What the user has chosen last, until the device has it or refuses it, by setting */
const choices = new Map<string, Choice<unknown>>();
const { subscribe, notify } = createListeners();

/**
 * For settings that the user may choose again while the device is still storing the choice before. `save` runs after the
 * earlier choices; those that the user has replaced meanwhile are left out.
 */
export async function saveChoice<V>(
  setting: string,
  value: V,
  save: () => Promise<unknown>,
): Promise<void> {
  const choice = { value };
  const isLatest = () => choices.get(setting) === choice;
  choices.set(setting, choice);
  notify();
  try {
    await inTurn(setting, async () => isLatest() && save());
  } catch (error) {
    // Only the latest choice matters, and it's still being saved.
    if (isLatest()) throw error;
  } finally {
    if (isLatest()) {
      choices.delete(setting);
      // Pages receive the new data first. Otherwise, the old value would appear for a moment.
      notifyManager.schedule(notify);
    }
  }
}

/** The choice that is being saved. Pages show it instead of what the device has reported. */
export const useChoice = <V>(setting: string) =>
  useSyncExternalStore(subscribe, () => choices.get(setting)) as Choice<V> | undefined;
