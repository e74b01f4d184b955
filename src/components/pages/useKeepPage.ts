import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { AppState } from 'react-native';

/**
 * Keeps a pager on its page when the user unfolds the phone, which changes the size of the pages but not the scroll
 * offset. Returns the `onContentSizeChange` of the pager.
 */
export function useKeepPage(pageSize: number, scrollToPage: () => void) {
  const align = useEffectEvent(scrollToPage);
  useEffect(() => {
    // The swipe with which users leave the app also scrolls, and Android then leaves the pager between two pages.
    const listener = AppState.addEventListener('change', (state) => {
      if (state === 'active') align();
    });
    return () => listener.remove();
  }, []);
  const laidOut = useRef(pageSize);
  const restore = useRef<() => void>(undefined);
  useLayoutEffect(() => {
    // Remember the page from before the change: the phone may scroll as soon as the window is larger than the pages.
    if (laidOut.current !== pageSize) restore.current = scrollToPage;
    laidOut.current = pageSize;
  });
  return () => {
    // Android scrolls before it applies a new layout that is still pending, and no further than the old pages reach.
    if (restore.current) requestAnimationFrame(restore.current);
    restore.current = undefined;
  };
}
