import { Plain, Refusal } from './request';

/** Drawings on a field of 24 by 24, one line wide. */
const drawings: Record<string, Record<string, string>> = {
  icon_room: {
    door: 'M6 21V4a1 1 0 0 1 1-1h10a1 1 0 0 1 1 1v17M3 21h18M14.5 12h.01',
    sofa: 'M5 11V8a2 2 0 0 1 2-2h10a2 2 0 0 1 2 2v3M3 13a2 2 0 0 1 4 0v2h10v-2a2 2 0 0 1 4 0v5H3zM6 18v2M18 18v2',
    pot: 'M5 10h14v7a3 3 0 0 1-3 3H8a3 3 0 0 1-3-3zM3 10h18M9 6c0-1 1-1 1-2M14 6c0-1 1-1 1-2',
    bed: 'M3 19v-6a2 2 0 0 1 2-2h14a2 2 0 0 1 2 2v6M3 16h18M6 11V8a2 2 0 0 1 2-2h8a2 2 0 0 1 2 2v3',
    tree: 'M12 21v-7M12 3a5 5 0 0 1 4 8 4 4 0 0 1-4 5 4 4 0 0 1-4-5 5 5 0 0 1 4-8zM8 21h8',
    bath: 'M3 12h18v2a5 5 0 0 1-5 5H8a5 5 0 0 1-5-5zM6 12V6a2 2 0 0 1 4 0M7 19l-1 2M17 19l1 2',
    desk: 'M3 9h18M5 9v11M19 9v11M14 9v6h5M9 9V5h4v4',
    car: 'M4 16v-3l2-6h12l2 6v3zM4 13h16M7 16v2M17 16v2M7.5 13v0M16.5 13v0',
  },
  icon_device: {
    bulb: 'M9 18h6M10 21h4M12 3a6 6 0 0 1 4 10c-1 1-1 2-1 2H9s0-1-1-2a6 6 0 0 1 4-10z',
    lamp: 'M8 3h8l3 8H5zM12 11v8M8 21h8M9 21c0-2 6-2 6 0',
    fan: 'M12 12m-2 0a2 2 0 1 0 4 0a2 2 0 1 0-4 0M12 10c-2-5 3-8 5-5-1 3-3 4-4 5M14 12c5-2 8 3 5 5-3-1-4-3-5-4M12 14c2 5-3 8-5 5 1-3 3-4 4-5M10 12c-5 2-8-3-5-5 3 1 4 3 5 4',
    plug: 'M9 3v5M15 3v5M6 8h12v4a6 6 0 0 1-12 0zM12 18v3',
    screen: 'M3 5h18v12H3zM9 21h6M12 17v4',
    heater: 'M5 8h14v10H5zM8 8v10M12 8v10M16 8v10M8 5c0-1 1-1 1-2M13 5c0-1 1-1 1-2',
  },
  icon_scene: {
    sun: 'M12 8a4 4 0 1 0 0 8a4 4 0 1 0 0-8M12 2v3M12 19v3M2 12h3M19 12h3M5 5l2 2M17 17l2 2M19 5l-2 2M7 17l-2 2',
    moon: 'M19 14A8 8 0 0 1 10 5a8 8 0 1 0 9 9z',
    leave: 'M5 21V4h9v17M3 21h13M17 9l4 3-4 3M21 12h-8',
    film: 'M4 5h16v14H4zM8 5v14M16 5v14M4 12h16',
  },
  icon_ir: {
    power: 'M12 3v8M7 6a8 8 0 1 0 10 0',
    up: 'M6 15l6-6 6 6',
    down: 'M6 9l6 6 6-6',
    mute: 'M4 10v4h4l5 4V6L8 10zM16 10l4 4M20 10l-4 4',
  },
};

const svg = (inner: string, size: string) =>
  new Plain(`<svg xmlns="http://www.w3.org/2000/svg" ${size}>${inner}</svg>`, 'image/svg+xml');

/** The entries of an icon list; records name an icon by its id, from 1. */
export const iconsOf = (folder: string) =>
  Object.keys(drawings[folder] ?? {}).map((name, index) => ({
    id: index + 1,
    name: `${name}.svg`,
  }));

/** Rows of hills under an evening sky: what banners and headers show. */
const landscape = (hue: number) =>
  svg(
    `<defs><linearGradient id="s" x2="0" y2="1"><stop stop-color="hsl(${hue} 55% 78%)"/><stop offset="1" stop-color="hsl(${hue + 60} 60% 92%)"/></linearGradient></defs>
<path fill="url(#s)" d="M0 0h720v320H0z"/><circle cx="560" cy="96" r="36" fill="#fff8e1"/>
<path fill="hsl(${hue} 35% 55%)" d="M0 210Q180 110 380 200T720 170V320H0z"/>
<path fill="hsl(${hue} 40% 38%)" d="M0 260Q220 190 420 250T720 230V320H0z"/>`,
    'viewBox="0 0 720 320" width="720" height="320" preserveAspectRatio="xMidYMid slice"',
  );

/** A picture by its path behind "images/". */
export function pictureAt(path: string): Plain {
  const [folder = '', file = ''] = path.split('/');
  if (folder === 'scenery') return landscape(Number.parseInt(file, 10) || 150);
  const drawing = drawings[folder]?.[file.replace(/\.\w+$/, '')];
  if (!drawing) throw new Refusal({ en: `No picture ${path}`, vi: `Không có ảnh ${path}` }, 404);
  return svg(
    `<path d="${drawing}" fill="none" stroke="#2f8f66" stroke-width="1.6" stroke-linecap="round" stroke-linejoin="round"/>`,
    'viewBox="0 0 24 24" width="96" height="96"',
  );
}
