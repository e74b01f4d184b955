import type { Numeric } from '../../app/records';
import { translate } from '../../app/texts/translate';

interface Technical {
  version?: Numeric | null;
  /** percent */
  battery?: Numeric | null;
}

/** Text below the name of a linked device: the given texts, its firmware version and its battery level, if known. */
export const joinDetails = (texts: readonly unknown[], { version, battery }: Technical): string =>
  [
    ...texts,
    version && `${translate('version')} ${version}`,
    (battery ?? '') !== '' && `${translate('sensorCommon.battery')} ${battery}%`,
  ]
    .filter(Boolean)
    .join(' · ');
