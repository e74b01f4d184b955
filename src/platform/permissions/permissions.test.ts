import type { Permissions } from './types';

const { PermissionsAndroid }: typeof import('react-native') = jest.requireActual('react-native');
const { permissions }: { permissions: Permissions } = jest.requireActual('./index.android');

test('Android: asks for one permission after the other', async () => {
  let answer: (() => void) | undefined;
  jest.spyOn(PermissionsAndroid, 'request').mockImplementation(async () => {
    // As on a phone: while a dialog is open, another request is denied, and the first one never ends.
    if (answer) {
      answer = () => {};
      return 'never_ask_again';
    }
    await new Promise<void>((resolve) => {
      answer = resolve;
    });
    answer = undefined;
    return 'granted';
  });
  const results = [permissions.request(['CAMERA']), permissions.request(['RECORD_AUDIO'])];
  for (const result of results) {
    await new Promise((done) => setTimeout(done));
    answer?.();
    expect(await result).toEqual(['granted']);
  }
});
