import { PermissionsAndroid, type Permission as SystemName } from 'react-native';
import { fromPhonePage } from '../phonePages';
import type { Permission, PermissionStatus, Permissions } from './types';

const nameOf = (permission: Permission) => `android.permission.${permission}` as SystemName;
const toStatus = (result: string | undefined): PermissionStatus =>
  result === 'granted' ? 'granted' : result === 'never_ask_again' ? 'blocked' : 'denied';

export const permissions = {
  check: async (permission) =>
    (await PermissionsAndroid.check(nameOf(permission))) ? 'granted' : 'denied',
  async request(list, rationale?) {
    const [only] = list;
    if (only && list.length === 1)
      return [
        toStatus(await fromPhonePage(() => PermissionsAndroid.request(nameOf(only), rationale))),
      ];
    const results = await fromPhonePage(() => PermissionsAndroid.requestMultiple(list.map(nameOf)));
    return list.map((permission) => toStatus(results[nameOf(permission)]));
  },
} satisfies Permissions;
