import { createContext } from 'react';
import { space } from '../../app/theme/tokens';

/** Passes a row's text to the component at its end, e.g. as the label of a switch. Undefined everywhere else. */
export const RowEnd = createContext<string | undefined>(undefined);

/** The style of an icon at the end of a row */
export const endIcon = { margin: space.s, marginRight: 0 };
