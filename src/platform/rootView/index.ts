import { setBackgroundColorAsync } from 'expo-system-ui';
import type { RootView } from './types';

export const rootView = {
  setColor: (color) => void setBackgroundColorAsync(color).catch(() => {}),
  // Phones go by their own.
  setLanguage: (_language: string) => {},
} satisfies RootView;
