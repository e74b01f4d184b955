import { type NavigationAction, useNavigation, usePreventRemove } from '@react-navigation/native';
import { useState } from 'react';
import { translate } from '../../app/texts/translate';
import { ModalYesNo } from '../dialogs/ModalYesNo';

/** Asks before somebody leaves a screen with changes that are not saved. */
export function UnsavedGuard({ hasChanges, title }: { hasChanges: boolean; title: string }) {
  const navigation = useNavigation();
  const [wanted, setWanted] = useState<NavigationAction>();
  usePreventRemove(hasChanges, ({ data }) => setWanted(data.action));
  return (
    <ModalYesNo
      isVisible={!!wanted}
      title={title}
      message={translate('notSaveText')}
      yesText={translate('leave')}
      noText={translate('stay')}
      onHind={() => setWanted(undefined)}
      onYes={() => wanted && navigation.dispatch(wanted)}
    />
  );
}
