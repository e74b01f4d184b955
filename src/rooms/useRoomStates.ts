import { useEffect, useEffectEvent, useState } from 'react';
import type { DeviceRecord } from '../app/records';
import { getStateDeviceLan, getStateDeviceList } from '../device/stateRound';

/**
 * Asks the devices of an open room for their state, at first by itself. Gives whether it still waits for them, and
 * the way to ask again.
 */
export function useRoomStates(
  devices: readonly DeviceRecord[],
): [isAsking: boolean, ask: () => void] {
  const [isAsking, setAsking] = useState(false);
  const ask = () => {
    setAsking(true);
    getStateDeviceLan(devices);
    getStateDeviceList(
      devices.filter(({ gatewayv2 }) => !gatewayv2),
      () => setAsking(false),
    );
  };
  // Every answer changes the room: only other devices are a reason to ask again.
  const content = devices.map(({ id }) => id).join();
  const contentChanged = useEffectEvent(ask);
  // The page stands first.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => {
    const timer = setTimeout(contentChanged);
    return () => clearTimeout(timer);
  }, [content]);
  return [isAsking, ask];
}
