import { WIDTH_SCREEN } from '../app/theme/metrics';

/** A length that grows with the short side of the window; 350 points wide, it is as given. */
export const scaled = (length: number) => (length * WIDTH_SCREEN) / 350;

/** As `scaled`, half as strong: for texts and icons. */
export const moderated = (length: number) => (length + scaled(length)) / 2;
