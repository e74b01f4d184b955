import { NativeModules } from 'react-native';
import type { Wifi } from './types';

const never = new Promise<never>(() => {});
const manager = {
  connectToProtectedSSID: jest.fn(async () => {}),
  reScanAndLoadWifiList: jest.fn(),
  loadWifiList: jest.fn(async () => [{ SSID: 'Known' }]),
  disconnect: jest.fn(async () => true),
  forceWifiUsageWithOptions: jest.fn(),
};
NativeModules.WifiManager = manager;
const { wifi }: { wifi: Wifi } = jest.requireActual('.');

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test.each([
  ['finds what is around', Promise.resolve([{ SSID: 'New' }]), 'New'],
  ['is refused', Promise.resolve("it's only allowed to scan 4 times"), 'Known'],
  ['never ends', never, 'Known'],
])('the list of networks is there when a search %s', async (_, answer, name) => {
  manager.reScanAndLoadWifiList.mockReturnValue(answer);
  const networks = wifi.scan();
  await jest.advanceTimersByTimeAsync(10_000);
  expect(await networks).toEqual([name]);
});

test('a phone in no Wi-Fi joins one, and is not bound to the next one it meets', async () => {
  let meet = () => {};
  manager.forceWifiUsageWithOptions.mockImplementation((isForced) =>
    isForced ? new Promise<void>((done) => (meet = done)) : Promise.resolve(),
  );
  const joined = wifi.join('Device', 'password');
  await jest.advanceTimersByTimeAsync(10_000);
  await joined;
  expect(manager.connectToProtectedSSID).toHaveBeenCalledWith('Device', 'password', false, false);

  await wifi.leave('Device');
  manager.forceWifiUsageWithOptions.mockClear();
  meet();
  await jest.advanceTimersByTimeAsync(0);
  expect(manager.forceWifiUsageWithOptions).toHaveBeenCalledWith(false, { noInternet: false });
});
