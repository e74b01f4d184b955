import { createContext } from 'react';
import type { View } from 'react-native';

/** ms without scrolling after which the obstacles are measured */
const REST = 200;

/** Points, relative to the window */
export interface Rect {
  x: number;
  y: number;
  width: number;
  height: number;
}

export const measure = (view: View | null) =>
  new Promise<Rect | undefined>((done) => {
    if (!view) return done(undefined);
    view.measureInWindow((x, y, width, height) => done({ x, y, width, height }));
  });

/** The controls of a screen that the button in its lower right corner must not cover. */
export class CornerObstacles {
  private readonly controls = new Set<View>();
  private timer?: ReturnType<typeof setTimeout>;
  /** Called when the controls have come to rest. */
  onRest = () => {};

  /** `ref` of a control */
  readonly add = (control: View | null) => {
    if (!control) return;
    this.controls.add(control);
    this.move();
    return () => {
      this.controls.delete(control);
      this.move();
    };
  };

  /** Call this whenever the list scrolls. */
  readonly move = () => {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.onRest(), REST);
  };

  readonly measure = async () =>
    (await Promise.all([...this.controls].map(measure))).filter((rect) => rect !== undefined);
}

export const ObstaclesContext = createContext<CornerObstacles | undefined>(undefined);

/** Points by which a button has to move up to cover no control. */
export function liftAbove(button: Rect, controls: readonly Rect[], gap: number): number {
  let { y } = button;
  // Start with the lowest control: above it, the button may cover the next one.
  for (const control of [...controls].sort((one, other) => other.y - one.y)) {
    const isBeside = control.x + control.width <= button.x || button.x + button.width <= control.x;
    const isApart = control.y + control.height <= y || y + button.height <= control.y;
    if (!isBeside && !isApart) y = control.y - gap - button.height;
  }
  return button.y - y;
}
