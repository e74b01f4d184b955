import { KEY_STORE_VIDEOS, KEY_VIDEO_LIST_BY_TAG } from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import type { Feature } from '../feature';
import { SovelanReelsScreen } from './feed/SovelanReelsScreen';
import { VideoListByTagScreen } from './tags/VideoListByTagScreen';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = {
  [KEY_STORE_VIDEOS]: { component: () => SovelanReelsScreen },
  [KEY_VIDEO_LIST_BY_TAG]: { component: () => VideoListByTagScreen },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

export const storeVideos = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens,
} satisfies Feature;
