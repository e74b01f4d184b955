import { createContext, useContext, useEffect, useState } from 'react';

/** Whether another screen covers the page. */
export const Covered = createContext(false);

/** The same for what is only for the eyes: it takes up what has changed a frame after the page is seen again. */
export function useCovered(): boolean {
  const isCovered = useContext(Covered);
  const [isSeen, setSeen] = useState(!isCovered);
  useEffect(() => {
    if (isCovered) return setSeen(false);
    const frame = requestAnimationFrame(() => setSeen(true));
    return () => cancelAnimationFrame(frame);
  }, [isCovered]);
  return isCovered || !isSeen;
}
