import { useRef, useState } from 'react';
import { flashMessageShowError, flashMessageShowSuccess } from '../app/flash';
import { GO_BACK, useGoBack } from '../app/navigation/useGoBack';
import type { DeviceRecord } from '../app/records';
import { useAppDispatch } from '../app/store';
import { translate } from '../app/texts/translate';
import { fetchListRoom } from '../device/loading';
import { getDeviceById } from '../device/lookup';

/**
 * Makes a remote, stores what it has learned and leaves the screen, or leaves it to `onAdd` what comes next. When
 * only the keys could not be stored, the next try goes on with the remote that is there by then.
 */
export function useStoring(onAdd?: (remote: DeviceRecord) => void) {
  const dispatch = useAppDispatch();
  const goBack = useGoBack();
  const made = useRef<DeviceRecord>(undefined);
  const [step, setStep] = useState<'open' | 'saving' | 'saved'>('open');

  /** Gives the remote, which soon stands in the house; none when it could not be made. */
  const save = async (
    make: () => Promise<DeviceRecord> | DeviceRecord,
    store?: (remote: DeviceRecord) => Promise<unknown>,
  ): Promise<DeviceRecord | undefined> => {
    setStep('saving');
    try {
      made.current ??= await make();
      const remote = made.current;
      await store?.(getDeviceById(remote.id) ?? remote);
      flashMessageShowSuccess(translate('success'));
      setStep('saved');
      setTimeout(() => (onAdd ? onAdd(remote) : goBack()), GO_BACK);
    } catch (error) {
      flashMessageShowError(error);
      setStep('open');
    }
    dispatch(fetchListRoom('remote'));
    return made.current;
  };
  return { save, step, isMade: () => !!made.current };
}
