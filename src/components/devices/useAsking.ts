import { useEffect, useEffectEvent } from 'react';
import type { DeviceRecord } from '../../app/records';
import { sendToDevice } from '../../device/ask';
import type { InfoSectionProps } from '../../device/family';

/** Asks a device for something that a row shows, again with every refresh. Its answer comes into the record. */
export function useAsking(
  { device, refreshes }: InfoSectionProps,
  question: (device: DeviceRecord) => string,
) {
  const ask = useEffectEvent(() => sendToDevice(device, question(device)));
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again with every refresh
  useEffect(() => void ask(), [device.id, refreshes]);
}
