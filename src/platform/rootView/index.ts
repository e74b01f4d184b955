import { setBackgroundColorAsync } from 'expo-system-ui';
import type { RootView } from './types';

export const rootView = {
  setColor: (color) => void setBackgroundColorAsync(color).catch(() => {}),
  // Does nothing: phones use their own language setting.
  setLanguage: (_language: string) => {},
} satisfies RootView;
