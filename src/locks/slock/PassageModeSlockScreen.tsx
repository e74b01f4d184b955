import { useCallback } from 'react';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { FetchedForm } from '../../components/fetched/FetchedForm';
import { useFetched } from '../../components/fetched/useFetched';
import { getDeviceById } from '../../device/lookup';
import { PassageForm } from '../parts/PassageForm';
import { type PassageMode, readPassageMode, tellPassageMode } from '../parts/passageMode';
import { askLock, keepInLock } from './command';
import { heldOpen } from './heldOpen';
import { SmartLockCmd } from './SmartLockCmd';

/** The hours in which the maker's lock stays open for everybody. */
export const PassageModeSlockScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(lock) => <Settings lock={lock} />}</IfDevice>
);

/** What the lock has told last; one that has told nothing yet is asked. */
async function load(lock: DeviceRecord): Promise<PassageMode> {
  return (
    heldOpen(lock) ?? readPassageMode(await askLock(lock, SmartLockCmd.sendCmdGetInfoPassageMode()))
  );
}

function Settings({ lock }: { lock: DeviceRecord }) {
  const { id } = lock;
  const mode = useFetched(
    useCallback(async () => {
      const now = getDeviceById(id);
      return now ? load(now) : null;
    }, [id]),
  );
  return (
    <FetchedForm title={translate('RIVOLock.passageMode')} of={mode}>
      {(known) => <PassageForm lock={lock} known={known} onSave={(wanted) => save(lock, wanted)} />}
    </FetchedForm>
  );
}

async function save(lock: DeviceRecord, mode: PassageMode) {
  const { startTime, endTime, dow } = tellPassageMode(mode);
  await keepInLock(lock, SmartLockCmd.sendCmdSetInfoPassageMode(startTime, endTime, dow));
}
