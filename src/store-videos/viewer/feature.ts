import { KEY_VIEW_FULL_SCREEN_VIDEO_TAG } from '../../app/constants/routes';
import type { Feature } from '../../feature';
import { FullScreenVideoViewer } from './FullScreenVideoViewer';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const videoViewer = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens: { [KEY_VIEW_FULL_SCREEN_VIDEO_TAG]: { component: () => FullScreenVideoViewer } },
} satisfies Feature;
