import { useRef, useState } from 'react';
import { KEY_NAME_NEW_FAN_REMOTE } from '../app/constants/routes';
import { flashMessageShowError } from '../app/flash';
import { RootNavigator } from '../app/navigation/RootNavigator';
import { GO_BACK, useGoBack } from '../app/navigation/useGoBack';
import type { DeviceRecord } from '../app/records';
import { useAppDispatch } from '../app/store';
import { FunctionCustom } from '../device/FunctionCustom';
import { fetchListRoom } from '../device/loading';
import { getDeviceById } from '../device/lookup';

/**
 * Makes a remote for a hub, or changes one, stores what it has learned and leaves the screen. When only the keys could
 * not be stored, the next try goes on with the remote that is there by then.
 */
export function useStoring(device: DeviceRecord) {
  const dispatch = useAppDispatch();
  const goBack = useGoBack();
  const made = useRef<DeviceRecord>(undefined);
  const [step, setStep] = useState<'open' | 'saving' | 'saved'>('open');

  /** A remote that sends through a fan gets its name and its room first. */
  const leave = (remote: DeviceRecord) =>
    FunctionCustom.isTypeFanOem(device.root_type)
      ? RootNavigator.replace(KEY_NAME_NEW_FAN_REMOTE, { remote })
      : goBack();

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
      setStep('saved');
      setTimeout(() => leave(remote), GO_BACK);
    } catch (error) {
      flashMessageShowError(error);
      setStep('open');
    }
    dispatch(fetchListRoom('remote'));
    return made.current;
  };
  return { save, step, isMade: () => !!made.current };
}
