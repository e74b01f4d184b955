import { act, render, screen } from '@testing-library/react-native';
import { DoubleTapGuard } from './DoubleTapGuard';

test('on a slow phone, taps are ignored until the user has seen the new page for a moment', () => {
  jest.useFakeTimers();
  const frame = jest.spyOn(globalThis, 'requestAnimationFrame').mockReturnValue(1);
  const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));
  const isShielded = () => !!screen.queryByTestId('shield');
  render(<DoubleTapGuard />);
  pass(1000);
  expect(isShielded()).toBe(true);
  act(() => frame.mock.lastCall?.[0](0));
  pass(250);
  expect(isShielded()).toBe(true);
  pass(50);
  expect(isShielded()).toBe(false);
});
