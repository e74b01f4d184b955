import { createHmac } from 'node:crypto';
import { type Account, table, type World } from '../world';
import { type Answer, type Asked, Refusal } from './request';

const SESSION_ENDED = 32;
const ACCOUNT_BLOCKED = 141;

/** The token with which each account was last signed in, by its id. */
const sessions = table(() => new Map<number, string>());

const SECRET = 'only of this simulator';
const mark = (text: string) => createHmac('sha256', SECRET).update(text).digest('hex').slice(0, 24);

/** Signs the account in. Wherever else it was signed in, the session ends. */
export function signIn(world: World, account: Account): string {
  if (account.isBlocked) throw blocked();
  const text = `${account.id}.${Date.now().toString(36)}`;
  const token = `${text}.${mark(text)}`;
  sessions(world).set(account.id, token);
  tellUser(world, account, { user: 1, token });
  return token;
}

/** Every user has a topic on the broker, on which his phones hear what happens to his account. */
export const tellUser = (world: World, { id }: Account, frame: object) =>
  world.publish(`u/${id}/info`, JSON.stringify(frame));

const blocked = () =>
  new Refusal({ en: 'This account is blocked.', vi: 'Tài khoản đã bị khoá.' }, ACCOUNT_BLOCKED);

/** Whose token it is. */
export function accountOfToken(world: World, token = ''): Account {
  const [id = '', time, signature] = token.split('.');
  const account = world.accounts.find((entry) => entry.id === Number(id));
  // A page that was signed in before this simulator started stays signed in: its token is genuine.
  const current = sessions(world).get(Number(id)) ?? token;
  if (!account || signature !== mark(`${id}.${time}`) || current !== token)
    throw new Refusal(
      { en: 'Your session has ended. Please sign in again.', vi: 'Phiên đăng nhập đã hết hạn.' },
      SESSION_ENDED,
    );
  if (account.isBlocked) throw blocked();
  sessions(world).set(account.id, token);
  return account;
}

/** With what the account is signed in now. */
export const tokenOf = (world: World, accountId: number) => sessions(world).get(accountId) ?? '';

/** A request that only a signed-in user may make. */
export const asUser =
  (answer: (asked: Asked & { user: Account }) => unknown): Answer =>
  (asked) =>
    answer({ ...asked, user: accountOfToken(asked.world, asked.fields.token_id) });
