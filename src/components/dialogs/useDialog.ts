import { useState } from 'react';

/**
 * The open dialog of a component that has several: `[open, setOpen, close]`. After a slow change, `close` doesn't close
 * another dialog that the user has opened in the meantime.
 */
export function useDialog<Dialog>() {
  const [open, setOpen] = useState<Dialog>();
  const close = () => setOpen((now) => (now === open ? undefined : now));
  return [open, setOpen, close] as const;
}
