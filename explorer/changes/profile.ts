import {
  accountOf,
  currentUser,
  doChangerBirthday,
  doChangerSex,
  getProfileUser,
  type UserRecord,
} from '../app';
import type { Changes, State } from './changes';
import { other } from './house';

const me = () => currentUser() as UserRecord;
const describe = ({ sex, birth_day }: Pick<UserRecord, 'sex' | 'birth_day'>): State => ({
  sex: String(sex ?? ''),
  birthday: birth_day ?? '',
});
const birthdayIn = (n: number) => `${1950 + (n % 50)}/02/03`;

export const profile: Changes = {
  title: 'profile',
  queries: () => [{ queryKey: ['profile'], queryFn: getProfileUser } as never],
  shown: () => describe(me()),
  stored: async () => describe(accountOf('Lan Tran')),
  uses: {
    'changes their birthday': {
      way: 'direct',
      tap: (n) => ({
        wish: { birthday: birthdayIn(n) },
        act: () => doChangerBirthday(me(), birthdayIn(n)),
      }),
    },
    'changes their sex': {
      way: 'direct',
      tap(n) {
        const sex = String(n % 2);
        return { wish: { sex }, act: () => doChangerSex(me(), sex) };
      },
    },
  },
  others: {
    'another phone changes the birthday': (n) =>
      other('User/updateProfile', { birth_day: birthdayIn(n) }, { birthday: birthdayIn(n) }),
  },
};
