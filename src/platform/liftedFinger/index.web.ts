import type { LiftedFinger } from './types';

/** ms in which a browser makes a click of a finger that was lifted */
const CLICK = 50;

/** A browser clicks on whatever lies under the finger when it is lifted. */
export const liftedFinger = {
  ignoreNext() {
    const isOver = new AbortController();
    const once = { capture: true, signal: isOver.signal };
    // Of a finger whose tile is gone nothing more is heard: the next touch is another one.
    for (const end of ['pointercancel', 'pointerdown'])
      document.addEventListener(end, () => isOver.abort(), once);
    document.addEventListener(
      'pointerup',
      (lifted) => {
        // A quick tap somewhere else is meant.
        const swallow = (click: MouseEvent) => {
          if (click.clientX !== lifted.clientX || click.clientY !== lifted.clientY) return;
          click.stopPropagation();
          click.preventDefault();
        };
        document.addEventListener('click', swallow, once);
        setTimeout(() => isOver.abort(), CLICK);
      },
      once,
    );
  },
} satisfies LiftedFinger;
