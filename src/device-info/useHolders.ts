import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { flashMessageShowWarning } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { type DeviceUser, getListUserHasDevice } from '../device/requests';

export interface Holders {
  owner?: DeviceUser;
  /** those with whom he shares it, once that is known */
  shared?: DeviceUser[];
  /** why they are not known */
  error?: string;
}

/** Null while it is awaited. */
export function sharedText({ shared, error }: Holders): string | null {
  if (!shared) return error ? translate('unknown') : null;
  const { length: num } = shared;
  return num > 0 ? translate('sharesub', { num }) : translate('infoDevice.sharedEmpty');
}

/** Who has the device: loaded when the page is shown, also after another screen, and with `reload`. */
export function useHolders({ id }: DeviceRecord) {
  const [holders, setHolders] = useState<Holders>({});
  const reload = useCallback(async () => {
    try {
      const users = await getListUserHasDevice(id, 'all');
      const inRole = (role: number) => users.filter((user) => equalVal(user.device_role, role));
      setHolders({ owner: inRole(1)[0], shared: inRole(2) });
    } catch {
      const error = translate('infoDevice.errorLoadData');
      flashMessageShowWarning(error);
      setHolders((before) => ({ ...before, error }));
    }
  }, [id]);
  useFocusEffect(
    useCallback(() => {
      reload();
    }, [reload]),
  );
  return { holders, reload };
}
