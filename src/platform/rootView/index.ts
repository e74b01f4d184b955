import { setBackgroundColorAsync } from 'expo-system-ui';
import type { RootView } from './types';

export const rootView = {
  setColor: (color) => void setBackgroundColorAsync(color).catch(() => {}),
} satisfies RootView;
