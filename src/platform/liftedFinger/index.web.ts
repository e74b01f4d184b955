import type { LiftedFinger } from './types';

/** ms in which a browser makes a click of a finger that was lifted */
const CLICK = 50;

const swallow = (event: Event) => {
  event.stopPropagation();
  event.preventDefault();
};

/** A browser clicks on whatever lies under the finger when it is lifted. */
export const liftedFinger = {
  ignoreNext() {
    document.addEventListener('click', swallow, true);
    const end = () => setTimeout(() => document.removeEventListener('click', swallow, true), CLICK);
    for (const lift of ['pointerup', 'pointercancel'])
      document.addEventListener(lift, end, { capture: true, once: true });
  },
} satisfies LiftedFinger;
