import { FlagGlobalDriverLed as Drivers } from './flags';

test('a run keeps one entry a driver, and the network outlives it', () => {
  Drivers.addDeviceToConfigData({ id: 'a' });
  Drivers.addDeviceToConfigData({ id: 'b' });
  Drivers.addDeviceToConfigData({ id: 'a', isConnected: true });
  Drivers.updateDeviceInConfigData('b', { isConfigured: true });
  expect(Drivers.configData).toEqual([
    { id: 'a', isConnected: true },
    { id: 'b', isConfigured: true },
  ]);
  expect(Drivers.removeDeviceFromConfigData('a')).toEqual([{ id: 'b', isConfigured: true }]);

  for (const id of ['p', 'p', undefined]) Drivers.addPeripheralFail({ id, name: 'LED' });
  expect(Drivers.listPeripheralFail).toEqual([
    { id: 'p', name: 'LED', peripheral: { id: 'p', name: 'LED' } },
  ]);

  Object.assign(Drivers, { uuid: 'net', ssidPass: 'secret', isRunningConfig: true });
  Drivers.clearConfigData();
  expect([Drivers.configData, Drivers.listPeripheralFail]).toEqual([[], []]);
  expect([Drivers.uuid, Drivers.ssidPass, Drivers.isRunningConfig]).toEqual(['net', null, false]);
});
