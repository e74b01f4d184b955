import { useSyncExternalStore } from 'react';
import type { DeviceRecord } from '../../app/records';
import { isCommanded, onCommanded } from '../../device/silence';

/** Whether somebody has just commanded the device, and it has not answered yet. */
export const useIsCommanded = (device: DeviceRecord) =>
  useSyncExternalStore(onCommanded, () => isCommanded(device));
