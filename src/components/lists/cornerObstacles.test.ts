import { liftAbove, type Rect } from './cornerObstacles';

const button: Rect = { x: 320, y: 700, width: 50, height: 50 };
const switchAt = (x: number, y: number): Rect => ({ x, y, width: 32, height: 18 });

test.each<[string, Rect[], number]>([
  ['no control', [], 0],
  ['a control in the other column', [switchAt(140, 740)], 0],
  ['a control below it', [switchAt(330, 750)], 0],
  ['a control that it covers', [switchAt(330, 740)], 14],
  ['a second control above the first one', [switchAt(330, 680), switchAt(330, 740)], 74],
])('the corner button moves up for %s', (_, controls, lift) => {
  expect(liftAbove(button, controls, 4)).toBe(lift);
});
