import { WIDTH_SCREEN } from '../app/theme/metrics';

// Beyond the width of a small tablet, more room shows more and not the same larger.
const WIDEST = 600;

/** A length that grows with the short side of the window; 350 points wide, it is as given. */
export const scaled = (length: number) => (length * Math.min(WIDTH_SCREEN, WIDEST)) / 350;

/** As `scaled`, half as strong: for texts and icons. */
export const moderated = (length: number) => (length + scaled(length)) / 2;
