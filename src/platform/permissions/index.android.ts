import { PermissionsAndroid, type Permission as SystemName } from 'react-native';
import { createQueue } from '../createQueue';
import { fromPhonePage } from '../phonePages';
import type { Permission, PermissionStatus, Permissions } from './types';

const nameOf = (permission: Permission) => `android.permission.${permission}` as SystemName;
const toStatus = (result: string | undefined): PermissionStatus =>
  result === 'granted' ? 'granted' : result === 'never_ask_again' ? 'blocked' : 'denied';

/**
 * While one request is open, Android denies all others without asking the user, and React Native then never returns the
 * result of the first one.
 */
const inTurn = createQueue();
const ask = <T>(request: () => Promise<T>) => inTurn(() => fromPhonePage(request));

export const permissions = {
  check: async (permission) =>
    (await PermissionsAndroid.check(nameOf(permission))) ? 'granted' : 'denied',
  async request(list, rationale?) {
    const [only] = list;
    if (only && list.length === 1)
      return [toStatus(await ask(() => PermissionsAndroid.request(nameOf(only), rationale)))];
    const results = await ask(() => PermissionsAndroid.requestMultiple(list.map(nameOf)));
    return list.map((permission) => toStatus(results[nameOf(permission)]));
  },
} satisfies Permissions;
