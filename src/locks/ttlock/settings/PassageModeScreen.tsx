import { useEffect, useEffectEvent, useState } from 'react';
import { errorText } from '../../../app/flash';
import type { DeviceRecord } from '../../../app/records';
import { translate } from '../../../app/texts/translate';
import { type DeviceRoute, IfDevice } from '../../../components/IfDevice';
import { LoadingView } from '../../../components/LoadingView';
import { Message } from '../../../components/Message';
import { ImageRegistry } from '../../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../../components/ScreenFrame';
import { TextButton } from '../../../components/TextButton';
import { PassageForm } from '../../parts/PassageForm';
import type { PassageMode } from '../../slock/passageMode';
import { loadPassageMode, savePassageMode } from './passage';

/** The hours in which a lock of the platform stays open for everybody. */
export const PassageModeScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(lock) => <Settings lock={lock} />}</IfDevice>
);

function Settings({ lock }: { lock: DeviceRecord }) {
  const [known, setKnown] = useState<PassageMode>();
  const [error, setError] = useState('');
  const load = () => {
    setError('');
    return loadPassageMode(lock).then(setKnown, (failure) => setError(errorText(failure)));
  };
  const open = useEffectEvent(load);
  useEffect(() => void open(), []);
  if (known)
    return <PassageForm lock={lock} known={known} onSave={(mode) => savePassageMode(lock, mode)} />;
  return (
    <ScreenFrame title={translate('RIVOLock.passageMode')}>
      {error ? (
        <Message picture={ImageRegistry.noData} text={error}>
          <TextButton text={translate('retry')} onPress={load} />
        </Message>
      ) : (
        <LoadingView />
      )}
    </ScreenFrame>
  );
}
