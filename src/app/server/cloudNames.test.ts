import type { UserRecord } from '../records';
import * as names from './cloudNames';

const userOf = (fields: Partial<UserRecord>) => ({ id: 7, token_id: 't', ...fields }) as UserRecord;
const byId = JSON.stringify({ isSupportAccountByUserIdForTTlock: true });

test.each<[Partial<UserRecord>, camera: string, lock: string]>([
  [{ phone: '0912345678' }, 'Sovelan456787', 'qpkrx_Sovelan456787'],
  [{ phone: '123' }, 'Sovelan001237', 'qpkrx_Sovelan001237'],
  [{ phone: '0912345678', user_extra: byId }, 'Sovelanzq7', 'qpkrx_Sovelanzq7'],
  [{ phone: '0912345678', user_extra: '{broken' }, 'Sovelan456787', 'qpkrx_Sovelan456787'],
  [{ email: 'La.n+1@home.vn' }, '7Lan1homevn', 'qpkrx_Sovelan000007'],
])('account names of %j in the camera cloud and the lock cloud', (fields, camera, lock) => {
  const user = userOf(fields);
  expect(names.getUsernameVizoCamera(user)).toBe(camera);
  expect(names.getUsernameTTlockWithCodeCompany(user)).toBe(lock);
});

test('there are no account names without a user', () => {
  expect(names.getUsernameVizoCamera(null)).toBe('');
  expect(names.getUsernameTTlockWithCodeCompany(null)).toBe('');
  expect(names.getPasswordVizoCameraByUsername('abc')).toBe('900150983cd24fb0d6963f7d28e17f72');
});
