import { act, render, screen } from '@testing-library/react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { Zoomable } from './Zoomable';

interface Worklet {
  __initData: { code: string };
}
/** Calls a function as on phones, whose UI thread only gets its code and the variables that are used in its body. */
const callOnUiThread = (worklet: Worklet, ...args: unknown[]) =>
  // biome-ignore lint/security/noGlobalEval: phones do the same
  eval(`(${worklet.__initData.code})`).apply(worklet, args);

/** Renders an area of 100 × 100 points. Returns the handlers of its pinch gesture. */
function renderPinch(onZoomChange?: (isNear: boolean) => void) {
  render(
    <Zoomable width={100} height={100} onZoomChange={onZoomChange}>
      {null}
    </Zoomable>,
  );
  const [, { gestures }] = screen.UNSAFE_getByType(GestureDetector).props.gesture.gestures;
  return gestures[0].handlers;
}

test('phones can end a pinch', async () => {
  const onZoomChange = jest.fn();
  const { settle } = renderPinch(onZoomChange).onEnd.__closure;
  await act(async () => callOnUiThread(settle, 2));
  expect(onZoomChange).toHaveBeenCalledWith(true);
});

test('the content stays in place when one finger is lifted before the other', () => {
  const { onStart, onUpdate } = renderPinch();
  const { place } = onUpdate.__closure;
  const update = (numberOfPointers: number, focalX: number) => {
    callOnUiThread(onUpdate, { numberOfPointers, focalX, focalY: 50, scale: 2 });
    return place.x.value;
  };
  callOnUiThread(onStart, { focalX: 60, focalY: 50 });
  const pinched = update(2, 60);
  expect(update(1, 90)).toBe(pinched);
  expect(update(1, 95)).toBe(pinched + 5);
});

test('a second finger starts the pinch on Android before a list can scroll', () => {
  const { onTouchesDown } = renderPinch();
  const activate = jest.fn();
  callOnUiThread(onTouchesDown, { numberOfTouches: 1 }, { activate });
  expect(activate).not.toHaveBeenCalled();
  callOnUiThread(onTouchesDown, { numberOfTouches: 2 }, { activate });
  expect(activate).toHaveBeenCalled();
});
