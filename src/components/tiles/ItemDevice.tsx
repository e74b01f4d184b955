import { memo, useCallback, useSyncExternalStore } from 'react';
import type { DeviceRecord, Id } from '../../app/records';
import { appStore, useAppSelector } from '../../app/store';
import { FunctionCustom } from '../../device/FunctionCustom';
import {
  AreEqualItemDeviceForMemo,
  addListener,
  removeListener,
  tileState,
} from '../../device/listeners';
import { getDeviceInfo } from '../../device/lookup';
import { Gateway } from './Gateway';
import { SwitchView } from './SwitchView';

/**
 * The record of an id as it is now. The view is drawn anew when what tiles show of it has changed, once,
 * whether the store or the device's listeners tell of it first. `key` names the view among the listeners.
 */
export function useShownDevice(id: Id, key: string): DeviceRecord | null {
  const find = () => getDeviceInfo(null, id);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `find` depends on the id alone
  const subscribe = useCallback(
    (onChange: () => void) => {
      const unsubscribe = appStore.subscribe(onChange);
      addListener(find(), key, onChange);
      return () => {
        unsubscribe();
        const device = find();
        // Another view may have taken the key over.
        if (device?.listeners?.[key] === onChange) removeListener(device, key);
      };
    },
    [id, key],
  );
  useSyncExternalStore(subscribe, () => {
    const device = find();
    return device && tileState(device);
  });
  return find();
}

interface ItemDeviceProps {
  device: DeviceRecord;
  /** names the list that shows the tile */
  tag?: string;
}

/** The tile of one channel of a device, in every list of devices. */
export const ItemDevice = memo(
  function ItemDevice({ device: { id }, tag }: ItemDeviceProps) {
    const device = useShownDevice(id, `ItemDevice_${tag}_${id}`);
    useAppSelector((state) => state.setting.language);
    if (!device) return null;
    const isHub =
      FunctionCustom.isGateway(device.root_type) || FunctionCustom.isTypeHsRf(device.root_type);
    return isHub ? <Gateway device={device} /> : <SwitchView device={device} />;
  },
  (previous, next) =>
    previous.device.id === next.device.id &&
    previous.tag === next.tag &&
    (previous.device === next.device || AreEqualItemDeviceForMemo(previous, next)),
);
