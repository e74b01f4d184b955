import type { RootView } from './types';

export const rootView = {
  setColor(color) {
    document.body.style.backgroundColor = color;
  },
  setLanguage(language) {
    const { documentElement } = document;
    documentElement.lang = language;
    // No line begins with the small letters of Japanese, nor with the sign that lengthens a vowel.
    documentElement.style.setProperty('line-break', 'strict');
  },
} satisfies RootView;
