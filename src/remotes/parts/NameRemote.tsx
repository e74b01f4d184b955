import { flashMessageShowWarning } from '../../app/flash';
import { translate } from '../../app/texts/translate';
import { ModalTextInput } from '../../components/dialogs/ModalTextInput';

interface NameRemoteProps {
  isVisible: boolean;
  onClose: () => void;
  onName: (name: string) => void;
}

export const NameRemote = ({ isVisible, onClose, onName }: NameRemoteProps) => (
  <ModalTextInput
    isVisible={isVisible}
    title={translate('nameRemote')}
    inputLabel={translate('name')}
    yesText={translate('save')}
    onHind={onClose}
    keepTextAfterSubmit
    onSubmit={(text) => {
      const name = text.trim();
      if (!name) return flashMessageShowWarning(translate('remote.noName'));
      onClose();
      onName(name);
    }}
  />
);
