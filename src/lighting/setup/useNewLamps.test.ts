import { act, renderHook } from '@testing-library/react-native';
import { app } from '../../app/feature';
import { BluetoothControlNew } from '../../bluetooth/manager';
import type { ScannedDevice } from '../../bluetooth/newDevices';
import { device } from '../../device/feature';
import { gateways } from '../../device/lan/feature';
import { install } from '../../install';
import { useNewLamps } from './useNewLamps';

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
