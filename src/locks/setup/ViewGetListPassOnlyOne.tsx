import { useEffect, useState } from 'react';
import { devices } from '../../app/drawings/devices';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { setStateConfigLock } from '../../bluetooth/lockSlice';
import { LoadingView } from '../../components/fetched/LoadingView';
import { spot } from '../../components/pictures/spot';
import { getAllDeviceByRoom } from '../../device/lookup';
import { ConfigBoxView } from '../../onboarding/common/ConfigBoxView';

/** ms that the lock has to tell its codes */
const PATIENCE = 15_000;

interface ViewGetListPassOnlyOneProps {
  rootId: string;
  askForCodes: () => void;
  /** The house knows its codes, or the person does not want to wait for them. */
  onNext: () => void;
}

const picture = spot(devices.lock, 'calm', 'calls');

/** A new lock tells the codes that open it once. */
export function ViewGetListPassOnlyOne(props: ViewGetListPassOnlyOneProps) {
  const { rootId, askForCodes, onNext } = props;
  const [isSilent, setSilent] = useState(false);
  // What it says is read once its record is here.
  const isKnown = useAppSelector(({ room }) =>
    getAllDeviceByRoom(room.room).some(({ root_id }) => root_id === rootId),
  );
  const hasTold = useAppSelector(({ hubLock }) => hubLock.waitConfigLock);

  useEffect(() => {
    if (!isKnown || isSilent) return;
    askForCodes();
    const timer = setTimeout(() => setSilent(true), PATIENCE);
    return () => clearTimeout(timer);
  }, [isKnown, isSilent, askForCodes]);
  useEffect(() => {
    if (!hasTold) return;
    appStore.dispatch(setStateConfigLock(false));
    onNext();
  }, [hasTold, onNext]);

  return (
    <ConfigBoxView
      picture={picture}
      step={3}
      title={translate('config.lockCodes')}
      texts={[translate(isSilent ? 'config.lockSilent' : 'config.lockCodesHint')]}
      isError={isSilent}
      actions={
        isSilent
          ? [
              { text: translate('skip'), onPress: onNext, isSecond: true },
              { text: translate('retry'), onPress: () => setSilent(false) },
            ]
          : []
      }
    >
      {isSilent ? null : <LoadingView />}
    </ConfigBoxView>
  );
}
