import { act, renderHook } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';
import { DataProvider } from '../../app/server/DataProvider';
import { translate } from '../../app/texts/translate';
import { features } from '../../features';
import { install } from '../../install';
import { useConnectionStatus } from './useConnectionStatus';

test('says that the app is connecting only if this still takes a while after the user has returned', async () => {
  install(features);
  jest.useFakeTimers();
  const changes: (() => void)[] = [];
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    changes.push(listener as () => void);
    return { remove() {} } as never;
  });
  const changeTo = (state: AppStateStatus) =>
    act(async () => {
      AppState.currentState = state;
      for (const change of changes) change();
    });
  const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

  const { result } = renderHook(() => useConnectionStatus(), { wrapper: DataProvider });
  await changeTo('background');
  await pass(60_000);
  await changeTo('active');
  await pass(1000);
  expect(result.current).toBeUndefined();
  await pass(1000);
  expect(result.current).toBe(translate('home.connecting'));
});
