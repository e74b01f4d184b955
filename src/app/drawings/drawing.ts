/**
 * A drawing on a field of 24 by 24, in lines 1.5 wide. A thing that is on is filled, one that is off is an
 * outline, one that is offline is crossed out: its state shows without colour.
 */
export interface Drawing {
  /** outlines of the thing itself, filled when it is on */
  body?: string;
  /** lines that lie on the body */
  detail?: string;
  /** lines beside the body */
  line?: string;
  /** what shows only when it is on: light, air, water */
  on?: string;
  /** pale lines: what a level has not reached */
  pale?: string;
}

export const circle = (x: number, y: number, r: number) =>
  `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0z`;

export const box = (x: number, y: number, width: number, height: number, r = 2) =>
  `M${x + r} ${y}h${width - 2 * r}a${r} ${r} 0 0 1 ${r} ${r}v${height - 2 * r}a${r} ${r} 0 0 1 ${-r} ${r}` +
  `h${2 * r - width}a${r} ${r} 0 0 1 ${-r} ${-r}v${2 * r - height}a${r} ${r} 0 0 1 ${r} ${-r}z`;

export const dots = (...points: [x: number, y: number][]) =>
  points.map(([x, y]) => `M${x} ${y}h.01`).join('');

/** Leaves out a band beside the stroke that crosses an offline thing out. */
export const BESIDE_STROKE = 'M-1-4h29v29zM-4-3L24 25H-4z';
export const STROKE = 'M3.5 3.5l17 17';
