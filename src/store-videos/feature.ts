import { KEY_STORE_VIDEOS, KEY_VIDEO_LIST_BY_TAG } from '../app/constants/routes';
import { RootNavigator } from '../app/navigation/RootNavigator';
import type { RoutesOf } from '../app/navigation/routes';
import { isSovelanApp } from '../app/server/urls';
import { appStore } from '../app/store';
import type { Feature } from '../feature';
import { SovelanReelsScreen } from './feed/SovelanReelsScreen';
import { setIdVideoFromDeepLink, videosReducer } from './slice';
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

/** Opens a link to a store video. Only the main brand's build has such videos. */
function openVideoLink(url: string) {
  const video = Number(/\/video\/(\d+)(\?|$)/.exec(url)?.[1]);
  if (!video || !isSovelanApp()) return;
  appStore.dispatch(setIdVideoFromDeepLink(video));
  RootNavigator.navigate(KEY_STORE_VIDEOS);
}

export const storeVideos = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  slices: { storeVideos: videosReducer },
  screens,
  onLink: openVideoLink,
} satisfies Feature;
