import { createContext } from 'react';

/** Text of the surrounding row, which a switch at its end uses as its label. Undefined outside of row ends. */
export const RowEnd = createContext<string | undefined>(undefined);
