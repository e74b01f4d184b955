import { useLayoutEffect, useRef } from 'react';

/**
 * Keeps a pager on its page when the user unfolds the phone, which changes the size of the pages but not the scroll
 * offset. Returns the `onContentSizeChange` of the pager.
 */
export function useKeepPage(pageSize: number, scrollToPage: () => void) {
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
