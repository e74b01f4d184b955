import { renderHook } from '@testing-library/react-native';
import type { DeviceRecord } from '../app/records';
import { queryClient } from '../app/server/queryClient';
import { useCurrentHistory } from './useCurrentHistory';

const door = {
  id: '7',
  name: 'Garage door',
  root_type: 'sdoor6',
  root_id: 'sdoor6-1',
} as DeviceRecord;

test('reloads the history once after each movement, also if the door is back where it was', () => {
  jest.useFakeTimers();
  const reload = jest.spyOn(queryClient, 'invalidateQueries').mockResolvedValue();
  const { rerender } = renderHook(
    ({ state }: { state: string }) => useCurrentHistory(door, state),
    {
      initialProps: { state: 'Closed' },
    },
  );
  // On its own Wi-Fi, the app requests the position once a second.
  const move = (...states: string[]) => {
    for (const state of states) {
      rerender({ state });
      jest.advanceTimersByTime(1000);
    }
    expect(reload).not.toHaveBeenCalled();
    jest.advanceTimersByTime(10_000);
    expect(reload).toHaveBeenCalledTimes(1);
    reload.mockClear();
  };
  move('30% open', '60% open', 'Open');
  move('70% open', '90% open', 'Open');
});
