import { act, renderHook } from '@testing-library/react-native';
import { useCountdown } from './useCountdown';

test.each([
  ['continues', 0, 50],
  ["ends if the phone's clock is set back", -3 * 3600, 0],
])('a countdown %s', async (_, jump, rest) => {
  jest.useFakeTimers();
  const { result } = renderHook(useCountdown);
  act(() => result.current[1](60));
  jest.setSystemTime(Date.now() + jump * 1000);
  await act(() => jest.advanceTimersByTimeAsync(10_000));
  expect(result.current[0]).toBe(rest);
});
