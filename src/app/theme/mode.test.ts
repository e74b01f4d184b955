import { Appearance } from 'react-native';
import { install } from '../../install';
import { plainStorage } from '../../platform/storage';
import { KEY_SAVE_STATE_LIGHT_DARK_MODE, KEY_STORE_THEME } from '../constants/storageKeys';
import { app } from '../feature';
import { initBackground } from '../slices/background';
import { removeText } from '../storage';
import { appStore } from '../store';
import { chooseMode, followPhone } from './mode';
import { setTheme } from './theme';

const scheme = jest.spyOn(Appearance, 'getColorScheme');
const look = () => {
  const { theme, background } = appStore.getState();
  return [theme.name, theme.isByModeSystem, background];
};

beforeAll(() => install([app]));
beforeEach(async () => {
  await removeText(KEY_SAVE_STATE_LIGHT_DARK_MODE);
  appStore.dispatch(initBackground('backgroundDefault'));
});

test.each([
  ['light', 'light_theme', 'backgroundDefault'],
  ['dark', 'dark_theme', 'backgroundDefaultDark'],
  ['unspecified', 'dark_theme', 'backgroundDefaultDark'],
] as const)('the first start on a phone that says "%s"', async (told, theme, picture) => {
  scheme.mockReturnValue(told);
  appStore.dispatch(setTheme('light_theme'));
  await followPhone();
  expect(look()).toEqual([theme, true, picture]);
});

test('the look follows the phone until the person chooses one, which is kept', async () => {
  scheme.mockReturnValue('light');
  chooseMode('system');
  scheme.mockReturnValue('dark');
  await followPhone();
  expect(look()).toEqual(['dark_theme', true, 'backgroundDefault']);

  chooseMode('lightMode');
  await followPhone();
  expect(look()).toEqual(['light_theme', false, 'backgroundDefault']);
  expect(await plainStorage.get(KEY_STORE_THEME)).toBe('light_theme');
});

test("a header picture of the user's own outlives every change of the look", () => {
  const own = { uri: 'https://example.com/garden.jpg' };
  appStore.dispatch(initBackground(own));
  chooseMode('darkMode');
  chooseMode('lightMode');
  expect(appStore.getState().background).toEqual(own);
});
