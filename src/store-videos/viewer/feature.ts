import { KEY_VIEW_FULL_SCREEN_VIDEO_TAG } from '../../app/constants/routes';
import type { RoutesOf } from '../../app/navigation/routes';
import type { Feature } from '../../feature';
import { FullScreenVideoViewer } from './FullScreenVideoViewer';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = { [KEY_VIEW_FULL_SCREEN_VIDEO_TAG]: { component: () => FullScreenVideoViewer } };

declare module '../../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

export const videoViewer = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens,
} satisfies Feature;
