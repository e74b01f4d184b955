import { translate } from '../app/texts/translate';
import { AppButton } from './AppButton';
import { Message } from './Message';
import { ImageRegistry } from './pictures/ImageRegistry';

/** Stands where a list could not be loaded, and loads it again. */
export const NotLoaded = ({ onReload }: { onReload: () => unknown }) => (
  <Message picture={ImageRegistry.noNetwork} text={translate('error_load_data')}>
    <AppButton text={translate('retry')} onPress={() => void onReload()} />
  </Message>
);
