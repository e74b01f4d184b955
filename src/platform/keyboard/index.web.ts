import type { PhoneKeyboard } from './types';

// Browsers on phones make the page lower, and leave the field where it was.
window.addEventListener('resize', () =>
  document.activeElement?.scrollIntoView({ block: 'nearest' }),
);

export const phoneKeyboard = { useHeight: (_barBelow) => 0 } satisfies PhoneKeyboard;
