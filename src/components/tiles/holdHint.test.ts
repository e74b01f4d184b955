import { act, renderHook } from '@testing-library/react-native';
import { KEY_HOLD_HINT } from '../../app/constants/storageKeys';
import { getText } from '../../app/storage';
import { endHoldHint, offerHoldHint, useHasHoldHint } from './holdHint';

beforeEach(() => jest.useFakeTimers());

test('one tile tells that it can be held, until somebody holds one, and never again', async () => {
  const { result } = renderHook(() => ['7', '8'].map(useHasHoldHint));
  await act(() => offerHoldHint('7'));
  expect(result.current).toEqual([true, false]);
  // The next start reads it.
  expect(await getText(KEY_HOLD_HINT)).toBeTruthy();
  act(endHoldHint);
  expect(result.current).toEqual([false, false]);
  await act(() => offerHoldHint('7'));
  expect(result.current).toEqual([false, false]);
});
