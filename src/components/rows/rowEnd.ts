import { createContext } from 'react';

/** Passes a row's text to the component at its end, e.g. as the label of a switch. Undefined everywhere else. */
export const RowEnd = createContext<string | undefined>(undefined);
