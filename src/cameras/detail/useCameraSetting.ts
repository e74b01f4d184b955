import { useCallback, useState } from 'react';
import { flashMessageShowError } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { useFetched } from '../../components/useFetched';
import { cameraSdk } from '../../platform/cameraSdk';
import type { CameraSettings } from '../../platform/cameraSdk/types';
import { failureText } from '../failures';
import { keyOfDevice } from '../info';

/** One thing that a camera keeps: undefined until it has told it, changed once it has taken the change. */
export function useCameraSetting<S extends keyof CameraSettings>(
  device: DeviceRecord,
  setting: S,
  refreshes = 0,
) {
  const { uuid, password } = keyOfDevice(device);
  const [isSaving, setSaving] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: read again with every refresh
  const read = useCallback(async () => {
    try {
      const told = await cameraSdk.ask('read', { camera: { uuid, password }, setting });
      return told as CameraSettings[S];
    } catch (error) {
      throw failureText(error);
    }
  }, [uuid, password, setting, refreshes]);
  const kept = useFetched<CameraSettings[S]>(read);

  /** False when the camera has refused; the person is told why. */
  const save = async (next: CameraSettings[S]): Promise<boolean> => {
    setSaving(true);
    try {
      await cameraSdk.ask('write', { camera: { uuid, password }, setting, value: next });
      await kept.reload();
      return true;
    } catch (error) {
      flashMessageShowError(failureText(error));
      return false;
    } finally {
      setSaving(false);
    }
  };
  return { ...kept, value: kept.data ?? undefined, isSaving, save };
}
