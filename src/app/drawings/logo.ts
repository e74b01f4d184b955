import { box, circle } from './drawing';

/** The brand's sign, on a field of 96 by 96: a house whose door is a switch. */
export const logo = {
  ground: box(0, 0, 96, 96, 24),
  /** a line 6 wide */
  house: 'M22 46L48 24l26 22v24a4 4 0 0 1-4 4H26a4 4 0 0 1-4-4z',
  /** the knob is a hole in it */
  switch: box(34, 50, 28, 14, 7) + circle(54.5, 57, 4.5),
};
