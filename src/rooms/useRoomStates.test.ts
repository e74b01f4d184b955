import { act, renderHook } from '@testing-library/react-native';
import { app } from '../app/feature';
import { appStore } from '../app/store';
import { device } from '../device/feature';
import * as polling from '../device/house/polling';
import { gateways } from '../device/lan/feature';
import { connectSuccess } from '../device/lan/slices';
import { childRecord, networkOf } from '../device/lan/testHouse';
import { install } from '../install';
import { useRoomStates } from './useRoomStates';

test('devices behind newer gateways are only polled in LAN mode', () => {
  install([app, device, gateways]);
  const poll = jest.spyOn(polling, 'getStateDeviceList').mockReturnValue();
  const switches = [childRecord('A', 'vornwsmesh', 7), childRecord('A', 'vornwsmesh', 8)];
  Object.assign(switches[1] ?? {}, { gatewayv2: true });
  const { result } = renderHook(() => useRoomStates(switches));
  const refresh = () => act(() => result.current[1]());
  refresh();
  const { netkey, appkey } = networkOf('A');
  appStore.dispatch(connectSuccess({ stop() {} } as never, netkey, appkey));
  refresh();
  expect(poll.mock.calls.map(([polled]) => polled?.length)).toEqual([1, 2]);
});
