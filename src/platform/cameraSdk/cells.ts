export const COLUMNS = 8;
export const ROWS = 6;

export interface Point {
  x: number;
  y: number;
}

const within = (value: number, count: number) =>
  Math.min(Math.max(Math.floor(value), 0), count - 1);

/**
 * The cells on the line between two points, both in cell coordinates. A fast drag reports only some
 * positions, so the cells between them have to be calculated.
 */
export function cellsBetween(from: Point, to: Point): Set<number> {
  const steps = Math.max(
    1,
    Math.ceil(2 * Math.max(Math.abs(to.x - from.x), Math.abs(to.y - from.y))),
  );
  const cells = new Set<number>();
  for (let step = 0; step <= steps; step++) {
    const x = from.x + ((to.x - from.x) * step) / steps;
    const y = from.y + ((to.y - from.y) * step) / steps;
    cells.add(within(y, ROWS) * COLUMNS + within(x, COLUMNS));
  }
  return cells;
}
