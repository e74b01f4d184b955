import { act, renderHook } from '@testing-library/react-native';
import { RequestClient } from '../../app/server/RequestClient';
import * as session from '../../app/session';
import { useViewStatistics } from './sharing';

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useFocusEffect: jest.requireActual('react').useEffect,
}));

test('the time that an article was read is told when it is left; what could not be told comes with the next', async () => {
  jest.useFakeTimers();
  jest.spyOn(session, 'currentUser').mockReturnValue({ id: 7 } as never);
  const post = jest.spyOn(RequestClient, 'post').mockRejectedValueOnce('offline');
  post.mockResolvedValue({ status: true } as never);
  // Whether the screen has the focus.
  const { result, rerender } = renderHook(
    ({ isShown }: { isShown: boolean }) => useViewStatistics(3, isShown, '2'),
    { initialProps: { isShown: false } },
  );
  const read = async (ms: number) => {
    rerender({ isShown: true });
    jest.advanceTimersByTime(ms);
    await act(async () => rerender({ isShown: false }));
  };
  const scrollTo = (y: number, height = 1100) =>
    result.current({
      nativeEvent: {
        contentSize: { height },
        layoutMeasurement: { height: 100 },
        contentOffset: { y },
      },
    } as never);

  await read(900);
  expect(post).not.toHaveBeenCalled();
  scrollTo(505);
  scrollTo(20);
  // A page that fits the screen has nothing to scroll.
  scrollTo(30, 80);
  await read(5000);
  await read(3400);
  await read(2000);
  expect(post.mock.calls.map(([, fields]) => fields)).toEqual(
    [5, 8, 2].map((time_view) =>
      expect.objectContaining({ user_id: 7, data_id: 3, type: '2', time_view, complete: 51 }),
    ),
  );
});
