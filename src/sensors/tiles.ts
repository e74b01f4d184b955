import { translate } from '../app/texts/translate';
import type { TileMark } from '../device/family';

/** Marks a tile while its device warns of danger. */
export const danger = (isThere: boolean): TileMark[] =>
  isThere ? [{ icon: 'alert', tone: 'alarm', label: translate('tile.alarm') }] : [];
