import { act, renderHook } from '@testing-library/react-native';
import { app } from '../../app/feature';
import * as links from '../../bluetooth/links';
import { BluetoothControlNew } from '../../bluetooth/manager';
import type { ScannedDevice } from '../../bluetooth/newDevices';
import { device } from '../../device/feature';
import { gateways } from '../../device/lan/feature';
import { install } from '../../install';
import { testLamp, useNewLamps } from './useNewLamps';

jest.mock('../../bluetooth/grants', () => ({ askForBluetooth: async () => true }));

install([app, device, gateways]);

test('a switch that is found after the lamps leads them', async () => {
  jest.spyOn(BluetoothControlNew, 'startFindAndConnect').mockResolvedValue(undefined);
  const listen = jest.spyOn(BluetoothControlNew, 'onHandleDiscoverPeripheral');
  const { result } = renderHook(() => useNewLamps());
  await act(async () => {
    for (const [id, root_type] of [
      ['a', 'dled'],
      ['b', 'knob'],
      ['c', 'dled'],
    ])
      listen.mock.lastCall?.[0]?.({ id, root_type, name: `${root_type}-${id}` } as ScannedDevice);
  });
  expect(result.current.lamps.map(({ id }) => id)).toEqual(['b', 'a', 'c']);
});

test('a switch that was tapped is set up alone, and no DALI master joins lamps', async () => {
  jest.spyOn(BluetoothControlNew, 'startFindAndConnect').mockResolvedValue(undefined);
  const listen = jest.spyOn(BluetoothControlNew, 'onHandleDiscoverPeripheral');
  const found = (id: string, root_type: string) =>
    ({ id, root_type, name: `${root_type}-${id}` }) as ScannedDevice;
  const hear = async (tapped: ScannedDevice) => {
    const { result } = renderHook(() => useNewLamps(tapped));
    await act(async () => {
      for (const one of [found('x', 'dled'), found('y', 'm_dali')])
        listen.mock.lastCall?.[0]?.(one);
    });
    return result.current.lamps.map(({ id }) => id);
  };
  expect(await hear(found('a', 'knob'))).toEqual(['a']);
  expect(await hear(found('b', 'dled'))).toEqual(['b', 'x']);
});

test('who taps again before a lamp is connected waits with the first tap', async () => {
  let open = () => {};
  const connect = jest
    .spyOn(BluetoothControlNew, 'connectDeviceDriverLed')
    .mockReturnValue(new Promise((resolve) => (open = () => resolve(undefined))));
  const send = jest.spyOn(BluetoothControlNew, 'sendCmdByRootId').mockResolvedValue(undefined);
  jest.spyOn(links, 'linkTo').mockReturnValue({} as links.Link);
  const lamp = { id: 'a', root_type: 'dled', name: 'dled-a' } as ScannedDevice;
  const taps = [testLamp(lamp, true), testLamp(lamp, false)];
  await Promise.resolve();
  expect([connect.mock.calls.length, send.mock.calls.length]).toEqual([1, 0]);
  open();
  await Promise.all(taps);
  expect(send.mock.calls.map(([text]) => JSON.parse(text).action)).toEqual([1, 2]);
});
