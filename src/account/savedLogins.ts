import { KEY_AUTH_LOGIN, KEY_STORE_ACCOUNT } from '../app/constants/storageKeys';
import type { SavedAccount } from '../app/records';
import { getLocalStorage, removeText, setLocalStorage } from '../app/storage';
import { appStore } from '../app/store';
import { addAccount, initAccount, removeAccountByIndex } from './slices/account';

/** The login that fills the form by itself. */
export const saveAuthLocal = (account: SavedAccount) => setLocalStorage(KEY_AUTH_LOGIN, account);
export const removeAuthLocal = () => removeText(KEY_AUTH_LOGIN);
export const rememberedLogin = () => getLocalStorage<SavedAccount>(KEY_AUTH_LOGIN);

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

export async function restoreSavedLogins() {
  const accounts = await getLocalStorage<SavedAccount[]>(KEY_STORE_ACCOUNT);
  if (Array.isArray(accounts)) appStore.dispatch(initAccount(accounts));
}
