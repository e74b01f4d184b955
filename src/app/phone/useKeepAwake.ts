import { useEffect } from 'react';
import { keepAwake } from '../../platform/keepAwake';

/**
 * Keeps the phone's screen on while `isNeeded`. Phones lock themselves 30 s after the last touch, which interrupts
 * whatever the app is doing.
 */
export function useKeepAwake(isNeeded = true) {
  useEffect(() => (isNeeded ? keepAwake() : undefined), [isNeeded]);
}
