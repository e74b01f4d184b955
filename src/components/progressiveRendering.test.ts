import { renderHook, waitFor } from '@testing-library/react-native';
import { useProgressiveList } from './progressiveRendering';

test('a complete list stays complete when the user unfolds the phone', async () => {
  const tiles = Array.from({ length: 100 }, (_, index) => index);
  const { result, rerender } = renderHook(
    ({ renderRestAfter }: { renderRestAfter: number }) =>
      useProgressiveList(tiles, { initialCount: 4, step: 4, renderRestAfter }),
    { initialProps: { renderRestAfter: 10 } },
  );
  expect(result.current).toHaveLength(4);
  await waitFor(() => expect(result.current).toHaveLength(100));
  rerender({ renderRestAfter: 40 });
  expect(result.current).toHaveLength(100);
});
