import type { Requests } from './request';

const topics: [name: string, hue: number][] = [
  ['First steps', 150],
  ['Add a device', 200],
  ['Scenes and timers', 40],
  ['Share your home', 280],
  ['Doors and locks', 20],
];

const posts = [
  {
    title: 'One tap for the whole evening',
    content: `A scene tells several devices at once what to do.

1. Open the tab with the lightning.
2. Tap the plus sign and choose the devices.
3. Give the scene a name.

From then on one tap on its tile is enough. You can try it here: https://demo.sovelan.example/`,
    hues: [40, 280],
    views: 1284,
  },
  {
    title: 'A lamp that goes off by itself',
    content: 'Open the lamp’s timers and choose after how many minutes it goes off.',
    hues: [200],
    views: 655,
  },
  {
    title: 'Wake up with the light',
    content: 'Let the bedroom lamp go on every working day at half past six.',
    hues: [20],
    views: 310,
  },
];

export const guides: Requests = {
  'HowToUse/getListById': ({ origin, fields }) =>
    posts.map(({ title, content, hues, views }, index) => ({
      title,
      content,
      // Some pictures are records, others just a URL.
      images: hues
        .map((hue) => `${origin}main/images/scenery/${hue}.svg`)
        .map((path, at) => (at % 2 ? path : { path })),
      video: '',
      create_at: `2026-0${5 - index}-11 08:30:00`,
      view_count: views,
      category_name: topics[Number(fields.id) - 1]?.[0] ?? '',
    })),
  'HowToUse/getList': ({ origin }) =>
    topics.map(([name, hue], index) => ({
      id: index + 1,
      name,
      image: `${origin}main/images/scenery/${hue}.svg`,
    })),
};
