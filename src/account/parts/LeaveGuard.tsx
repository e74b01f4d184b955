import {
  type NavigationAction,
  type NavigationProp,
  type ParamListBase,
  useNavigation,
  usePreventRemove,
} from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { translate } from '../../app/texts/translate';
import { ModalYesNo } from '../../components/dialogs/ModalYesNo';
import { clearDataOtpLocal } from '../pendingCode';

interface LeaveGuardProps {
  isWaiting: boolean;
  /** tells what is lost */
  question?: string;
}

/** Asks before somebody leaves a screen that waits for his code, or for what comes after it: the code is then lost. */
export function LeaveGuard({ isWaiting, question }: LeaveGuardProps) {
  const navigation = useNavigation<NavigationProp<ParamListBase>>();
  const [wanted, setWanted] = useState<NavigationAction>();
  const [isAllowed, setAllowed] = useState(false);
  usePreventRemove(isWaiting && !isAllowed, ({ data }) => setWanted(data.action));
  // The guard lets go with the next drawing.
  useEffect(() => {
    if (isAllowed && wanted) navigation.dispatch(wanted);
  }, [isAllowed, wanted, navigation]);
  return (
    <ModalYesNo
      isVisible={!!wanted && !isAllowed}
      title={question ?? translate('exitOtpText')}
      yesText={translate('leave')}
      noText={translate('stay')}
      onHind={() => setWanted(undefined)}
      onYes={() => {
        clearDataOtpLocal();
        setAllowed(true);
      }}
    />
  );
}
