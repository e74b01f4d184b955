import { NavigationContext, NavigationRouteContext } from '@react-navigation/native';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { notifyHouseChange, notifySignOut } from '../app/lifecycle';
import { temporary } from '../app/messages/errors';
import { addFlashHost, type Flash } from '../app/messages/flash';
import { slice } from '../app/slice';
import { appStore } from '../app/store';
import { install } from '../install';
import { components } from './feature';
import { useBusy } from './useBusy';
import { useQueue } from './useQueue';

const field = (name: string) => slice({}, { [name]: (_, { value }: { value: object }) => value });
install([components, { slices: { user: field('USER'), house: field('HOUSE') } as never }]);
const signIn = (id: number) => appStore.dispatch({ type: 'USER', value: { id, token_id: 't' } });
const open = (id: string) => appStore.dispatch({ type: 'HOUSE', value: { house: { id } } });

/** The banner on the screen */
let shown: Flash | null;
beforeAll(() => {
  addFlashHost({
    show: (flash) => {
      shown = flash;
    },
    close: (isOutdated) => {
      if (shown && isOutdated(shown)) shown = null;
    },
  });
});

describe.each([
  ['useBusy', useBusy],
  ['useQueue', useQueue],
])('%s', (_, useRun) => {
  const failAfter = async (change: () => unknown) => {
    shown = null;
    signIn(1);
    open('5');
    const { result } = renderHook(() => useRun());
    await act(() =>
      result.current.run(async () => {
        change();
        throw temporary('serverUnavailable');
      }),
    );
    return shown && 'step' in shown && !!(shown as Flash).step;
  };

  test('offers to repeat a decision only to the same user in the same house', async () => {
    expect(await failAfter(() => {})).toBe(true);
    expect(await failAfter(() => open('6'))).toBe(false);
    expect(await failAfter(() => signIn(2))).toBeNull();
  });

  test.each([
    ['signs out', () => notifySignOut(null)],
    ['opens another house', () => notifyHouseChange(null)],
  ])('withdraws the offer when the user %s', async (__, leave) => {
    expect(await failAfter(() => {})).toBe(true);
    leave();
    expect(shown).toBeNull();
  });

  test('withdraws the offer when the user decides again, because it would undo that', async () => {
    expect(await failAfter(() => {})).toBe(true);
    const { result } = renderHook(() => useRun());
    await act(() => result.current.run(async () => {}));
    expect(shown).toBeNull();
  });

  test('doesn’t offer to repeat a slow decision that fails after a newer one', async () => {
    const { result } = renderHook(() => useRun());
    const decideAgain = () => result.current.run(async () => {});
    expect(await failAfter(decideAgain)).toBe(false);
  });
});

const onScreen =
  (routes: { key: string }[]) =>
  ({ children }: { children: ReactNode }) => (
    <NavigationContext value={{ getState: () => ({ routes }) } as never}>
      <NavigationRouteContext value={{ key: 'editor' } as never}>{children}</NavigationRouteContext>
    </NavigationContext>
  );

test('an error appears on the page, or in a banner once the user has left the page', async () => {
  const routes = [{ key: 'editor' }];
  const showOnPage = jest.fn();
  const { result } = renderHook(() => useBusy(showOnPage), { wrapper: onScreen(routes) });
  const fail = (leave = () => {}) =>
    act(() =>
      result.current.run(async () => {
        leave();
        throw temporary('serverUnavailable');
      }),
    );
  shown = null;
  await fail();
  expect([showOnPage.mock.calls.length, shown]).toEqual([1, null]);
  await fail(() => routes.splice(0));
  expect(showOnPage).toHaveBeenCalledTimes(1);
  expect(shown).toMatchObject({ step: { text: expect.any(String) } });
});

test('a button stays disabled while its screen closes, but not below another screen', async () => {
  const routes = [{ key: 'editor' }];
  const wrapper = onScreen(routes);
  const { result } = renderHook(() => useBusy(), { wrapper });
  const save = jest.fn();
  const tap = (then: () => unknown) =>
    act(() =>
      result.current.run(async () => {
        save();
        then();
      }),
    );
  await tap(() => routes.push({ key: 'notification' }));
  expect(result.current.isBusy).toBe(false);
  await tap(() => {
    routes.splice(0);
    if (save.mock.calls.length === 2) throw temporary('serverUnavailable');
  });
  const retry = (shown as Flash | null)?.step?.onPress;
  await act(async () => retry?.());
  await tap(() => {});
  expect([result.current.isBusy, save.mock.calls.length]).toEqual([true, 3]);
});
