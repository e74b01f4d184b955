import type { LiftedFinger } from './types';

/** A browser clicks on whatever lies under the finger when it is lifted; a busy one takes its time. */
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
          const [right, down] = [click.clientX - lifted.clientX, click.clientY - lifted.clientY];
          // A click stands on whole points, a finger between them.
          if (Math.max(Math.abs(right), Math.abs(down)) >= 1) return;
          click.stopPropagation();
          click.preventDefault();
        };
        document.addEventListener('click', swallow, once);
      },
      once,
    );
  },
} satisfies LiftedFinger;
