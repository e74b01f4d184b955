import { PermissionsAndroid, type Permission as SystemName } from 'react-native';
import type { Answer, Permission, Permissions } from './types';

const nameOf = (permission: Permission) => `android.permission.${permission}` as SystemName;
const answerOf = (answer: string | undefined): Answer =>
  answer === 'granted' ? 'granted' : answer === 'never_ask_again' ? 'blocked' : 'denied';

export const permissions = {
  check: async (permission) =>
    (await PermissionsAndroid.check(nameOf(permission))) ? 'granted' : 'denied',
  async request(list, rationale?) {
    const [only] = list;
    if (only && list.length === 1)
      return [answerOf(await PermissionsAndroid.request(nameOf(only), rationale))];
    const answers = await PermissionsAndroid.requestMultiple(list.map(nameOf));
    return list.map((permission) => answerOf(answers[nameOf(permission)]));
  },
} satisfies Permissions;
