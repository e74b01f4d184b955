import type { RootView } from './types';

export const rootView = {
  setColor(color) {
    document.body.style.backgroundColor = color;
  },
} satisfies RootView;
