import { useCallback, useEffect, useState } from 'react';
import { within } from '../../app/waiting';
import { getInfoDeviceAP, mayBeAskedAtOnce, type NewDevice } from './settings';

/** ms for which the person waits for the device to say who it is */
const PATIENCE = 4000;

/** The device on whose access point the phone is, as far as it has told of itself. */
export function useNewDevice(accessPoint: string) {
  const [known, setKnown] = useState<NewDevice & { accessPoint: string }>();
  const device = known?.accessPoint === accessPoint ? known : undefined;

  const ask = useCallback(async () => {
    const told = await getInfoDeviceAP(accessPoint);
    setKnown({ ...told, accessPoint });
    return told;
  }, [accessPoint]);
  useEffect(() => {
    if (accessPoint && mayBeAskedAtOnce(accessPoint)) ask().catch(() => {});
  }, [accessPoint, ask]);

  return {
    networks: device?.networks ?? [],
    askForNetworks: () => void (device?.networks.length || ask().catch(() => {})),
    /** its root id; undefined when it does not answer in time */
    whoIsIt: async () => device?.rootId ?? (await within(ask(), PATIENCE, undefined))?.rootId,
  };
}
