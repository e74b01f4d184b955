import type { UserRecord } from '../app/records';
import { currentUser } from '../app/session';
import { testChanges } from '../testChanges';
import { doChangerBirthday, doChangerName, doChangerSex } from './profile';
import { getProfileUser } from './session';

const me = () => currentUser() as UserRecord;
const profile = {
  load: () => void getProfileUser(),
  texts: () => [String([me().name, me().birth_day, me().sex])],
};

testChanges({
  'User/updateProfile: name': [profile, () => doChangerName(me(), 'Lan Anh')],
  'User/updateProfile: birthday': [profile, () => doChangerBirthday(me(), '1990/02/03')],
  'User/updateProfile: sex': [profile, () => doChangerSex(me(), '1')],
});
