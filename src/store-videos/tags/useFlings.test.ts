import { renderHook } from '@testing-library/react-native';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { useFlings } from './useFlings';

/** A list of 2000 points in a window of 600. */
const at = (y: number) =>
  ({
    nativeEvent: {
      ...{ contentOffset: { x: 0, y }, contentSize: { width: 300, height: 2000 } },
      layoutMeasurement: { width: 300, height: 600 },
    },
  }) as NativeSyntheticEvent<NativeScrollEvent>;

test('a list reads on once for each throw that brings its end near', () => {
  const onEnd = jest.fn();
  const { result } = renderHook(() => useFlings({ onDrag: () => {}, onEnd }));
  const { onScroll, onMomentumScrollBegin } = result.current;
  onScroll(at(1400));
  expect(onEnd).not.toHaveBeenCalled();
  onMomentumScrollBegin();
  onScroll(at(1400));
  expect(onEnd).toHaveBeenCalledTimes(1);

  onScroll(at(200));
  onMomentumScrollBegin();
  onScroll(at(1000));
  expect(onEnd).toHaveBeenCalledTimes(1);
  onScroll(at(1150));
  onScroll(at(1300));
  expect(onEnd).toHaveBeenCalledTimes(2);
});
