import { useCallback, useState } from 'react';
import { flashMessageShowError } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { useFetched } from '../../components/fetched/useFetched';
import { getDeviceById } from '../../device/lookup';
import type { CameraSettings } from '../../platform/cameraSdk/types';
import { readSetting, writeSetting } from './told';

/** What a camera keeps and a screen of its own shows or edits. */
export function useCameraSetting<S extends keyof CameraSettings>(
  { id }: DeviceRecord,
  setting: S,
  refreshes = 0,
) {
  const [isSaving, setSaving] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: read again with every refresh
  const read = useCallback(async () => {
    const device = getDeviceById(id);
    return device ? readSetting(device, setting) : null;
  }, [id, setting, refreshes]);
  const kept = useFetched<CameraSettings[S]>(read);

  /** False when the camera has refused; the person is told why. */
  const save = async (next: CameraSettings[S]): Promise<boolean> => {
    const device = getDeviceById(id);
    if (!device) return false;
    setSaving(true);
    try {
      await writeSetting(device, setting, next);
      await kept.reload();
      return true;
    } catch (error) {
      flashMessageShowError(error);
      return false;
    } finally {
      setSaving(false);
    }
  };
  return { ...kept, isSaving, save };
}
