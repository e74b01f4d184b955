import { KEY_AUTH_LOGIN, KEY_STORE_ACCOUNT } from '../app/constants/storageKeys';
import { equalVal } from '../app/helpers/values';
import type { Id, SavedAccount } from '../app/records';
import { getLocalStorage, removeText, setLocalStorage } from '../app/storage';
import { appStore } from '../app/store';
import { addAccount, initAccount, removeAccountByIndex } from './slices/account';

/** What was stored may be damaged. */
const isLogin = (account: Partial<SavedAccount> | null): account is SavedAccount =>
  typeof account?.phone === 'string' && typeof account.password === 'string';

/** The login that fills the form by itself. */
export const saveAuthLocal = (account: SavedAccount) => setLocalStorage(KEY_AUTH_LOGIN, account);
const removeAuthLocal = () => removeText(KEY_AUTH_LOGIN);
export async function rememberedLogin() {
  const account = await getLocalStorage<SavedAccount>(KEY_AUTH_LOGIN);
  return isLogin(account) ? account : null;
}

/** Keeps the account for a quick return; its password only when the person wants that. */
export function keepLogin(account: SavedAccount, withPassword: boolean) {
  appStore.dispatch(addAccount(withPassword ? account : { ...account, password: '' }));
  return withPassword ? saveAuthLocal(account) : removeAuthLocal();
}

/** Forgets an account of the list, and its password wherever it is kept. */
export async function forgetLogin(index: number) {
  const account = appStore.getState().account.dataAccount[index];
  appStore.dispatch(removeAccountByIndex(index));
  if (account && (await rememberedLogin())?.phone === account.phone) await removeAuthLocal();
}

/** The user has a new password: it takes the place of the old one wherever that is kept. */
export async function renewPassword(userId: Id, password: string) {
  const isHis = (account: SavedAccount) => equalVal(account.id, userId) && account.password !== '';
  for (const account of appStore.getState().account.dataAccount.filter(isHis))
    appStore.dispatch(addAccount({ ...account, password }));
  const remembered = await rememberedLogin();
  if (remembered && isHis(remembered)) await saveAuthLocal({ ...remembered, password });
}

/** The same for a user whose account was closed. */
export async function forgetLoginsOf(userId: Id) {
  const { dataAccount } = appStore.getState().account;
  // From the end, so that the others keep their places.
  for (let index = dataAccount.length - 1; index >= 0; index--)
    if (equalVal(dataAccount[index]?.id, userId)) await forgetLogin(index);
}

export async function restoreSavedLogins() {
  const accounts = await getLocalStorage<SavedAccount[]>(KEY_STORE_ACCOUNT);
  if (Array.isArray(accounts)) appStore.dispatch(initAccount(accounts.filter(isLogin)));
}
