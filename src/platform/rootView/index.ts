import { setBackgroundColorAsync } from 'expo-system-ui';
import { ignoreFailure } from '../ignoreFailure';
import type { RootView } from './types';

export const rootView = {
  setColor: (color) => void setBackgroundColorAsync(color).catch(ignoreFailure),
  // Does nothing: phones use their own language setting.
  setLanguage: (_language: string) => {},
} satisfies RootView;
