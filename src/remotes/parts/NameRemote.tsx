import { useState } from 'react';
import { translate } from '../../app/texts/translate';
import { ModalTextInput } from '../../components/dialogs/ModalTextInput';

interface NameRemoteProps {
  isVisible: boolean;
  onClose: () => void;
  onName: (name: string) => void;
}

export function NameRemote({ isVisible, onClose, onName }: NameRemoteProps) {
  const [isMissing, setMissing] = useState(false);
  /** The dialog opens again with this name if the remote couldn't be added. */
  const [chosen, setChosen] = useState('');
  const close = () => {
    setMissing(false);
    onClose();
  };
  return (
    <ModalTextInput
      isVisible={isVisible}
      title={translate('nameRemote')}
      inputLabel={translate('name')}
      text={chosen}
      yesText={translate('save')}
      onHind={close}
      keepTextAfterSubmit
      errMessage={isMissing ? translate('remote.noName') : undefined}
      onSubmit={(text) => {
        const name = text.trim();
        if (!name) return setMissing(true);
        setChosen(name);
        close();
        onName(name);
      }}
    />
  );
}
