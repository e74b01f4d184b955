import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import { MoveTouch } from './MoveTouch';
import { StopTouch } from './StopTouch';

/** Types of touch events, as phones send them */
const [DOWN, UP, CANCELLED] = [1, 3, 4];
const open = jest.fn();
const stop = jest.fn();
/** Sends what phones report about a finger on "Stop", whatever else is touched. */
let reportGesture: (eventType: number, numberOfTouches: number) => void;
/** What React Native reports about a finger. It has no touches if a screen reader has pressed. */
const finger = { nativeEvent: { changedTouches: [{}] } };

const buttons = (isDisabled = false) => (
  <>
    <MoveTouch aria-label="Open" onPress={open} />
    <StopTouch aria-label="Stop" onPress={stop} disabled={isDisabled} />
  </>
);

beforeEach(() => {
  jest.clearAllMocks();
  const tap = jest.spyOn(Gesture, 'Tap');
  render(buttons());
  const handlerTag = tap.mock.results[0]?.value.handlerTag;
  reportGesture = (eventType, numberOfTouches) =>
    act(() => {
      const event = { handlerTag, eventType, numberOfTouches };
      DeviceEventEmitter.emit('onGestureHandlerEvent', event);
    });
});

test('stops once for each tap, also for those that React Native sends elsewhere', () => {
  reportGesture(DOWN, 1);
  reportGesture(UP, 0);
  expect(stop).toHaveBeenCalledTimes(1);

  reportGesture(DOWN, 1);
  fireEvent.press(screen.getByLabelText('Stop'), finger);
  reportGesture(UP, 0);
  expect(stop).toHaveBeenCalledTimes(2);

  reportGesture(DOWN, 1);
  reportGesture(DOWN, 2);
  reportGesture(UP, 1);
  reportGesture(UP, 0);
  expect(stop).toHaveBeenCalledTimes(3);

  // The user scrolls, or a call interrupts them.
  reportGesture(DOWN, 1);
  reportGesture(CANCELLED, 0);
  expect(stop).toHaveBeenCalledTimes(3);

  fireEvent.press(screen.getByLabelText('Stop'), { nativeEvent: {} });
  expect(stop).toHaveBeenCalledTimes(4);
});

test('ignores a touch that began while the button was disabled', () => {
  screen.rerender(buttons(true));
  reportGesture(DOWN, 1);
  screen.rerender(buttons());
  reportGesture(UP, 0);
  expect(stop).not.toHaveBeenCalled();

  reportGesture(DOWN, 1);
  reportGesture(UP, 0);
  expect(stop).toHaveBeenCalledTimes(1);
});

test('does not open after a stop when a finger that rested on "Open" is lifted', () => {
  fireEvent(screen.getByLabelText('Open'), 'pressIn', finger);
  reportGesture(DOWN, 1);
  fireEvent.press(screen.getByLabelText('Open'), finger);
  reportGesture(UP, 0);
  expect([open, stop].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);

  fireEvent(screen.getByLabelText('Open'), 'pressIn', finger);
  fireEvent.press(screen.getByLabelText('Open'), finger);
  expect(open).toHaveBeenCalledTimes(1);
});
