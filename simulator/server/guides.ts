import type { Requests } from './request';

const topics: [name: string, hue: number][] = [
  ['First steps', 150],
  ['Add a device', 200],
  ['Scenes and timers', 40],
  ['Share your home', 280],
  ['Doors and locks', 20],
];

export const guides: Requests = {
  'HowToUse/getList': ({ origin }) =>
    topics.map(([name, hue], index) => ({
      id: index + 1,
      name,
      image: `${origin}main/images/scenery/${hue}.svg`,
    })),
};
