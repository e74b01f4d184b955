import { useEffect, useEffectEvent, useState } from 'react';
import { flashMessageShowSuccess, messageOf } from '../../../app/flash';
import { RootNavigator } from '../../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../../app/records';
import { translate } from '../../../app/texts/translate';
import { type DeviceRoute, IfDevice } from '../../../components/IfDevice';
import { LoadingView } from '../../../components/LoadingView';
import { Message } from '../../../components/Message';
import { ImageRegistry } from '../../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../../components/ScreenFrame';
import { TextButton } from '../../../components/TextButton';
import { maySet } from '../../../device/maySet';
import { PassageForm } from '../../parts/PassageForm';
import type { PassageMode } from '../../slock/passageMode';
import { loadPassageMode, savePassageMode } from './passage';

/** The hours in which a lock of the platform stays open for everybody. */
export const PassageModeScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(lock) => <Settings lock={lock} />}</IfDevice>
);

async function save(lock: DeviceRecord, mode: PassageMode) {
  if (!maySet(lock)) return;
  await savePassageMode(lock, mode);
  flashMessageShowSuccess(translate('settingSuccess'));
  RootNavigator.goBack();
}

function Settings({ lock }: { lock: DeviceRecord }) {
  const [known, setKnown] = useState<PassageMode>();
  const [error, setError] = useState('');
  const load = () => {
    setError('');
    return loadPassageMode(lock).then(setKnown, (failure) => setError(messageOf(failure)));
  };
  const open = useEffectEvent(load);
  useEffect(() => void open(), []);
  if (known) return <PassageForm known={known} onSave={(mode) => save(lock, mode)} />;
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
