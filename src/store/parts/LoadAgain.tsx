import { translate } from '../../app/texts/translate';
import { AppButton } from '../../components/AppButton';
import { Message } from '../../components/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';

interface LoadAgainProps {
  text: string;
  onReload: () => void;
}

/** Stands where something could not be loaded. */
export const LoadAgain = ({ text, onReload }: LoadAgainProps) => (
  <Message picture={ImageRegistry.noNetwork} text={text}>
    <AppButton text={translate('retry')} onPress={() => onReload()} />
  </Message>
);
