import { useCallback } from 'react';
import type { DeviceRecord } from '../../../app/records';
import { translate } from '../../../app/texts/translate';
import { type DeviceRoute, IfDevice } from '../../../components/devices/IfDevice';
import { FetchedForm } from '../../../components/fetched/FetchedForm';
import { useFetched } from '../../../components/fetched/useFetched';
import { getDeviceById } from '../../../device/lookup';
import { PassageForm } from '../../parts/PassageForm';
import { loadPassageMode, savePassageMode } from './passage';

/** The hours in which a lock of the platform stays open for everybody. */
export const PassageModeScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(lock) => <Settings lock={lock} />}</IfDevice>
);

function Settings({ lock }: { lock: DeviceRecord }) {
  const { id } = lock;
  const mode = useFetched(
    useCallback(async () => {
      const now = getDeviceById(id);
      return now ? loadPassageMode(now) : null;
    }, [id]),
  );
  return (
    <FetchedForm title={translate('RIVOLock.passageMode')} of={mode}>
      {(known) => (
        <PassageForm lock={lock} known={known} onSave={(wanted) => savePassageMode(lock, wanted)} />
      )}
    </FetchedForm>
  );
}
