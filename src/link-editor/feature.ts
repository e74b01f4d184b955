import { KEY_NAME_EDIT_LINK_COLLECTION } from '../app/constants/routes';
import type { Feature } from '../feature';
import { EditCollectionStair } from './EditCollectionStair';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

/** Where people link devices with each other through the server or their gateway. */
export const linkEditor = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens: {
    [KEY_NAME_EDIT_LINK_COLLECTION]: { component: () => EditCollectionStair },
  },
} satisfies Feature;
