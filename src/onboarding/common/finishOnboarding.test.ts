import { app } from '../../app/feature';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { setI18nConfig, translate } from '../../app/texts/translate';
import { device } from '../../device/feature';
import { install } from '../../install';
import { onboarding } from '../feature';
import { finishOnboarding } from './finishOnboarding';
import type { RunControl } from './useRun';

install([app, device, onboarding]);

test.each([
  ['The device belongs to somebody else', 'The device belongs to somebody else', 1],
  // A server in trouble shows a page, and has refused nothing.
  ['SyntaxError: Unexpected token \'<\', "<h1>502" is not valid JSON', 'error_load_data', 0],
] as const)('what a server says as %s is told in words', async (answer, text, pages) => {
  setI18nConfig('en');
  const opened = jest.spyOn(RootNavigator, 'navigate').mockReturnValue(undefined);
  opened.mockClear();
  const run = { reach: jest.fn(), fail: jest.fn(), complete: jest.fn() } as unknown as RunControl;
  const topics = { rootId: 'wallsw-0123456789AB', isRestoreDevice: false } as never;
  const register = () => Promise.reject(answer);
  await finishOnboarding({ topics, register, onDone: () => {} }, run);
  const error = text === 'error_load_data' ? translate(text) : text;
  expect(run.fail).toHaveBeenCalledWith(
    translate('configSaveFail', { error }),
    expect.any(Function),
  );
  expect(opened).toHaveBeenCalledTimes(pages);
});
