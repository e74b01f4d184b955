import { act, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import { ROOT_TYPE_BLIND } from '../../app/constants/kinds';
import type { DeviceRecord } from '../../app/records';
import { DataProvider } from '../../app/server/DataProvider';
import { features } from '../../features';
import { install } from '../../install';
import { BlindControl } from './BlindControl';
import * as commands from './commands';
import { MyMultiSliderCustom } from './MyMultiSliderCustom';

const blind = { id: '1', root_id: 'b', root_type: ROOT_TYPE_BLIND, percent: 0, status: 1 };
const control = (percent = 0) => (
  <BlindControl device={{ ...blind, percent } as DeviceRecord} isNamed={false} />
);
const slider = () => screen.UNSAFE_getByType(MyMultiSliderCustom).props;

beforeAll(() => install(features));

test('a moving blind only moves the slider when no finger does', () => {
  render(control(), { wrapper: DataProvider });
  act(() => slider().onChange(30));
  screen.rerender(control(60));
  expect(slider().percent).toBe(30);
  act(() => slider().onFinish(undefined));
  expect(slider().percent).toBe(60);
});

test('a blind that is stopped during a drag stays there when the slider is released', () => {
  const move = jest.spyOn(commands, 'moveBlind').mockReturnValue(true);
  const stop = jest.spyOn(commands, 'stopBlind').mockReturnValue();
  const tap = jest.spyOn(Gesture, 'Tap');
  render(control(), { wrapper: DataProvider });
  const handlerTag = tap.mock.results[0]?.value.handlerTag;
  const drag = (whileDragging?: () => void) => {
    act(() => slider().onChange(30));
    act(() => whileDragging?.());
    act(() => slider().onFinish(30));
  };
  drag(() => {
    for (const eventType of [1, 3])
      DeviceEventEmitter.emit('onGestureHandlerEvent', {
        handlerTag,
        eventType,
        numberOfTouches: 0,
      });
  });
  expect([stop, move].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
  drag();
  expect(move).toHaveBeenCalledTimes(1);
});
