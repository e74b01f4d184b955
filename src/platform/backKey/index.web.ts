import type { BackKey } from './types';

/** the element of the dialog on top */
const dialog = () => document.querySelector('[aria-modal="true"][role="dialog"]');

/**
 * The browser's back button. Left alone it would leave the app, whose screens are no pages. So there is always
 * one more entry in the browser's history than there are screens to go back from.
 */
export const backKey = {
  handle(goBack, depth) {
    let entries = 0;
    const addEntry = () => {
      if (entries > depth()) return;
      history.pushState(null, '');
      entries++;
    };
    // Not at the start: browsers pass over entries that were made before anybody has touched the page.
    // After the tap has done its work, which must not wait for it and may open another screen.
    document.addEventListener('click', () => setTimeout(addEntry), true);
    window.addEventListener('popstate', () => {
      entries--;
      if (dialog())
        document.body.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape', bubbles: true }));
      else if (!goBack()) return history.back();
      addEntry();
    });
  },
} satisfies BackKey;
