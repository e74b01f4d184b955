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

test('a blind that is stopped during a drag stays there when the slider is released', () => {
  install(features);
  const move = jest.spyOn(commands, 'moveBlind').mockReturnValue(true);
  const stop = jest.spyOn(commands, 'stopBlind').mockReturnValue();
  const tap = jest.spyOn(Gesture, 'Tap');
  const blind = { id: '1', root_id: 'b', root_type: ROOT_TYPE_BLIND, percent: 0, status: 1 };
  render(<BlindControl device={blind as DeviceRecord} isNamed={false} />, {
    wrapper: DataProvider,
  });
  const handlerTag = tap.mock.results[0]?.value.handlerTag;
  const drag = (whileDragging?: () => void) => {
    const slider = () => screen.UNSAFE_getByType(MyMultiSliderCustom).props;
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
