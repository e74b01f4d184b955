import { KEY_ADDRESS_STORE } from '../../app/constants/routes';
import { showFlash } from '../../app/messages/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { type TextKey, translate } from '../../app/texts/translate';

/** ms */
const DURATION = 5000;

/** Warns about a missing or incomplete delivery address, with a button that opens its form. */
export function warnAboutAddress(text: TextKey) {
  showFlash({
    title: translate('warning'),
    description: translate(text),
    kind: 'warning',
    duration: DURATION,
    step: {
      text: translate('address.enter'),
      onPress: () => RootNavigator.navigate(KEY_ADDRESS_STORE),
    },
  });
}
