import { useState } from 'react';
import { flashMessageShowWarning } from '../../app/messages/flash';
import { currentUser } from '../../app/session';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { ModalTextInput } from '../../components/dialogs/ModalTextInput';
import { useBusy } from '../../components/useBusy';
import { doChangerName } from '../profile';

interface NameDialogProps {
  isVisible: boolean;
  onHind: () => void;
}

export function NameDialog({ isVisible, onHind }: NameDialogProps) {
  const name = useAppSelector((state) => state.user.name);
  const { isBusy, run } = useBusy();
  const [error, setError] = useState('');
  const close = () => {
    setError('');
    onHind();
  };
  const save = (text: string) => {
    const missing = text.trim()
      ? ''
      : translate('error_data_empty', { data: translate('username') });
    setError(missing);
    if (missing) return flashMessageShowWarning(missing);
    const user = currentUser();
    if (text === name) return close();
    if (user) run(() => doChangerName(user, text).then(close));
  };
  return (
    <ModalTextInput
      isVisible={isVisible}
      title={translate('changeName')}
      text={name}
      errMessage={error}
      keepTextAfterSubmit
      isLoading={isBusy}
      yesText={translate('save')}
      onSubmit={save}
      onHind={close}
    />
  );
}
