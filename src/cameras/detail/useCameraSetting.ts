import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { flashMessageShowError } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { cameraSdk } from '../../platform/cameraSdk';
import type { CameraSettings } from '../../platform/cameraSdk/types';
import { failureText } from '../failures';
import { getCameraByDevice, keyOf } from '../info';

/** One thing that a camera keeps: undefined until it has told it, changed once it has taken the change. */
export function useCameraSetting<S extends keyof CameraSettings>(
  device: DeviceRecord,
  setting: S,
  refreshes = 0,
) {
  const { uuid, password } = keyOf(getCameraByDevice(device) ?? {});
  const [value, setValue] = useState<CameraSettings[S]>();
  const [isSaving, setSaving] = useState(false);
  // A screen above this one may have changed it.
  const isFocused = useIsFocused();

  // biome-ignore lint/correctness/useExhaustiveDependencies: read again with every refresh
  useEffect(() => {
    if (!isFocused) return;
    let isCurrent = true;
    const read = cameraSdk.ask('read', { camera: { uuid, password }, setting });
    read.then(
      (told) => isCurrent && setValue(told as CameraSettings[S]),
      // The page goes on without it: the tile tells that the camera is offline.
      () => {},
    );
    return () => {
      isCurrent = false;
    };
  }, [uuid, password, setting, refreshes, isFocused]);

  /** False when the camera has refused; the person is told why. */
  const save = async (next: CameraSettings[S]): Promise<boolean> => {
    setSaving(true);
    try {
      await cameraSdk.ask('write', { camera: { uuid, password }, setting, value: next });
      setValue(next);
      return true;
    } catch (error) {
      flashMessageShowError(failureText(error));
      return false;
    } finally {
      setSaving(false);
    }
  };
  return { value, isSaving, save };
}
