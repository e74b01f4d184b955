import type { SavedAccount } from '../app/records';
import { appStore } from '../app/store';
import { features } from '../features';
import { install } from '../install';
import { forgetLoginsOf, keepLogin, rememberedLogin, restoreSavedLogins } from './savedLogins';
import { initAccount } from './slices/account';

const lan: SavedAccount = {
  ...{ phone: '0912345678', password: 'old', id: 7 },
  ...{ callingCode: 0, codeText: 'VN', p: '912345678' },
};
const mai: SavedAccount = { ...lan, phone: 'mai@example.com', id: 8 };
const accounts = () => appStore.getState().account.dataAccount;

beforeAll(() => install(features));
beforeEach(() => void appStore.dispatch(initAccount([])));

test('who signs in again keeps his place; his password only when he wants it', async () => {
  await keepLogin(lan, true);
  await keepLogin(mai, true);
  await keepLogin({ ...lan, password: 'new' }, false);
  expect(accounts()).toEqual([{ ...lan, password: '' }, mai]);
  expect(await rememberedLogin()).toBeNull();

  appStore.dispatch(initAccount([]));
  await restoreSavedLogins();
  expect(accounts()).toHaveLength(2);
});

test('all logins of a closed account are forgotten, and nobody else’s', async () => {
  await keepLogin(mai, true);
  await keepLogin({ ...lan, phone: 'lan@example.com' }, true);
  await keepLogin(lan, true);
  await forgetLoginsOf('7');
  expect(accounts()).toEqual([mai]);
  expect(await rememberedLogin()).toBeNull();
});
