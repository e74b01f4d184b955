import { useEffect } from 'react';
import type { Numeric } from '../../app/records';
import { appStore, useAppSelector } from '../../app/store';
import { getDeviceInfoByRootID } from '../../device/radio/requests';
import { createIdForHsRfChild } from '../../device/radio/serials';
import { resetListSerialNearby, updateInfoSerial } from '../../device/radio/slices';

interface Known {
  id: string;
  /** an empty text when the maker does not know it */
  type: string;
}

/** What the server has said, so that it is asked once about each device. */
const answers = new Map<string, Promise<Known>>();

function lookUp(serial: Numeric): Promise<Known> {
  const id = createIdForHsRfChild(serial);
  const earlier = answers.get(id);
  if (earlier) return earlier;
  const answer = getDeviceInfoByRootID(id).then(
    ({ data }) => ({ id, type: data?.type ?? '' }),
    () => ({ id, type: '' }),
  );
  answers.set(id, answer);
  // It may be registered soon, or there was no internet.
  answer.then(({ type }) => type || answers.delete(id));
  return answer;
}

/** ms in which hubs name more devices */
const BURST = 200;

/** The radio devices that the hubs of the house hear while they wait for one. */
export function useHeardDevices() {
  const heard = useAppSelector((state) => state.calibRfChild.listSerial);
  useEffect(() => {
    let isOld = false;
    const timer = setTimeout(async () => {
      const known = await Promise.all(heard.map(({ id }) => lookUp(id)));
      if (!isOld) appStore.dispatch(updateInfoSerial(known));
    }, BURST);
    return () => {
      isOld = true;
      clearTimeout(timer);
    };
  }, [heard]);
  useEffect(() => () => void appStore.dispatch(resetListSerialNearby()), []);
  return useAppSelector((state) => state.calibRfChild.listSerialShow);
}
