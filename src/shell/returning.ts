import { AppState } from 'react-native';
import { lockOnReturn, rememberAbsence } from '../entrances/password/lockOnReturn';

/** Locks doors and gates again when the app returns from the background. */
export function followReturns() {
  // On iOS, the app is also "inactive" while a system dialog is open.
  let wasAway = false;
  return AppState.addEventListener('change', (state) => {
    if (state === 'background') {
      wasAway = true;
      rememberAbsence();
    } else if (state === 'active' && wasAway) {
      wasAway = false;
      lockOnReturn();
    }
  });
}

/**
 * Resolves when the app is visible and has covered locked screens. Phones report the link or notification with which the
 * user returns before or after the return itself.
 */
export async function untilReturned() {
  if (AppState.currentState !== 'background') return;
  await new Promise<void>((resolve) => {
    const changes = AppState.addEventListener('change', (state) => {
      if (state !== 'active') return;
      changes.remove();
      resolve();
    });
  });
}
