import type { RootView } from './types';

export const rootView = {
  setColor(color) {
    document.body.style.backgroundColor = color;
  },
  keepFieldInSight() {
    window.addEventListener('resize', () =>
      document.activeElement?.scrollIntoView({ block: 'nearest' }),
    );
  },
} satisfies RootView;
