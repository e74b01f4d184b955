import { box, circle, type Drawing, dots } from './drawing';
import { household } from './household';

/** Drawings for the room icons. */
export const rooms = {
  door: {
    body: 'M6 21V4.5A1.5 1.5 0 0 1 7.5 3h9A1.5 1.5 0 0 1 18 4.5V21z',
    detail: dots([14.75, 12.25]),
    line: 'M3 21h18',
  },
  sofa: {
    body: 'M3.5 10.5a2 2 0 0 1 4 0v3h9v-3a2 2 0 0 1 4 0V18h-17z',
    line: 'M5.5 8.25V7.5A2.5 2.5 0 0 1 8 5h8a2.5 2.5 0 0 1 2.5 2.5v.75M6 18v2M18 18v2',
  },
  pot: {
    body: 'M4.5 10h15v6.5a3 3 0 0 1-3 3h-9a3 3 0 0 1-3-3z',
    line: 'M2.5 12h2M19.5 12h2M9 7c-1.25-1 .25-2-.5-3.5M12.75 7c-1.25-1 .25-2-.5-3.5M16.5 7c-1.25-1 .25-2-.5-3.5',
  },
  bed: {
    body: 'M2.75 11.5h15a3.5 3.5 0 0 1 3.5 3.5v2.25H2.75z',
    line: `M2.75 6v13.5M21.25 17.25v2.25${circle(7, 8.5, 1.75)}`,
  },
  tree: {
    body: 'M12 3a4.75 4.75 0 0 1 4.6 5.9A4 4 0 0 1 15 16.5H9a4 4 0 0 1-1.6-7.6A4.75 4.75 0 0 1 12 3z',
    line: 'M12 12v9M8.5 21h7',
  },
  bath: household.bathtub,
  desk: {
    body: box(13, 9.5, 7, 6, 1),
    detail: 'M15.5 12.5h2',
    line: 'M2.5 9.5h19M4.5 9.5V20M20 15.5V20M8 9.5V4.5h6',
  },
  car: {
    body: 'M3 17.5v-4l2-5.75A2 2 0 0 1 6.9 6.5h10.2a2 2 0 0 1 1.9 1.25l2 5.75v4z',
    detail: `M3.75 12.5h16.5${dots([7, 15], [17, 15])}`,
    line: 'M6 17.5v2M18 17.5v2',
  },
  stairs: {
    body: 'M3 20.5v-4.25h4.5V12H12V7.75h4.5V3.5h3A1.5 1.5 0 0 1 21 5v14a1.5 1.5 0 0 1-1.5 1.5z',
  },
  bear: {
    body: `${circle(6.5, 6.5, 2.5)}${circle(17.5, 6.5, 2.5)}M12 4.75c4.75 0 8 3.25 8 7.75s-3.25 7.75-8 7.75-8-3.25-8-7.75 3.25-7.75 8-7.75z`,
    detail: `${dots([9, 11], [15, 11])}M10.25 15.25c1.1.9 2.4.9 3.5 0`,
  },
} satisfies Record<string, Drawing>;
