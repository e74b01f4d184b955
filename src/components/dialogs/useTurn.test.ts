import { renderHook } from '@testing-library/react-native';
import { useTurn } from './useTurn';

const dialog = (isFirst = false) =>
  renderHook(({ isWanted }: { isWanted: boolean }) => useTurn(isWanted, isFirst), {
    initialProps: { isWanted: true },
  });

test('what opens by itself comes one after the other; what is pressing comes at once', () => {
  const all = [dialog(), dialog(), dialog(true)];
  const shown = () => all.map(({ result }) => result.current);
  const close = (at: number) => all[at]?.rerender({ isWanted: false });
  expect(shown()).toEqual([false, false, true]);
  close(2);
  expect(shown()).toEqual([true, false, false]);
  all[0]?.unmount();
  expect(all[1]?.result.current).toBe(true);
  close(1);
  expect(dialog().result.current).toBe(true);
});
