import type { Haptics } from './types';

export const haptics = {
  tap: () => void navigator.vibrate?.(30),
} satisfies Haptics;
