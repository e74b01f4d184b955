import { type Account, table } from '../world';
import { Done, Refusal, type Requests } from './request';
import { accountOfToken, asUser, signIn } from './sessions';

/** The user as the app gets him. */
const recordOf = ({ password, lang, isBlocked, ...account }: Account, token_id: string) => ({
  ...account,
  token_id,
});

/** Wrong passwords in a row, by account. */
const failures = table(() => new Map<number, number>());

export const account: Requests = {
  'User/login': ({ world, fields: { phone, email, password, lang } }) => {
    const found = world.accounts.find(
      (entry) => (phone && entry.phone === phone) || (email && entry.email === email.toLowerCase()),
    );
    if (!found || found.password !== password) {
      if (found) failures(world).set(found.id, (failures(world).get(found.id) ?? 0) + 1);
      throw new Refusal('The account or the password is wrong.', 31);
    }
    failures(world).delete(found.id);
    if (lang) found.lang = lang;
    return recordOf(found, signIn(world, found));
  },

  'User/getProfile': ({ world, fields: { token_id = '' } }) =>
    recordOf(accountOfToken(world, token_id), token_id),

  'User/updateProfile': asUser(({ user, fields }) => {
    for (const name of ['name', 'birth_day', 'sex', 'isHasCamera2v', 'isHasTTlock'] as const)
      if (fields[name] !== undefined) user[name] = fields[name];
    if (fields.avatar_url !== undefined) user.avatar = fields.avatar_url;
    return new Done('Your profile is saved.');
  }),
};
