import { flashMessageShowWarning } from '../app/flash';
import { translate } from '../app/texts/translate';
import { isOwenHouse } from '../device/rights';

/** What is up to the owner of the house; others are told so. */
export const asOwner = (act: () => void) => () =>
  isOwenHouse() ? act() : flashMessageShowWarning(translate('noAdmin'));
