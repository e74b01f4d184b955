import { KEY_ADDRESS_STORE } from '../../app/constants/routes';
import { FlagGlobal } from '../../app/flags';
import { showFlash } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { type TextKey, translate } from '../../app/texts/translate';

/** ms */
const DURATION = 5000;

/** Warns about a missing or incomplete delivery address, with a button that opens its form. */
export function warnAboutAddress(text: TextKey) {
  const enter = {
    text: translate('address.enter'),
    onPress: () => RootNavigator.navigate(KEY_ADDRESS_STORE),
  };
  showFlash({
    title: translate('warning'),
    description: translate(text),
    kind: 'warning',
    duration: DURATION,
    // Until the saved address has loaded, the user could replace it without having seen it.
    step: FlagGlobal.checkDataOpenLink.dataAddress ? enter : undefined,
  });
}
