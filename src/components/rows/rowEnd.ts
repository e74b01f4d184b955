import { createContext } from 'react';

/**
 * The text of the row at whose end something stands: a switch is called after it there. The row keeps the
 * space beside its end, so icons keep none.
 */
export const RowEnd = createContext<string | undefined>(undefined);
