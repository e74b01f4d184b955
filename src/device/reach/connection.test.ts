import { act, renderHook } from '@testing-library/react-native';
import { FlagGlobal } from '../../app/flags';
import type { DeviceRecord } from '../../app/records';
import { DataProvider } from '../../app/server/DataProvider';
import { slice } from '../../app/slice';
import { appStore } from '../../app/store';
import { install } from '../../install';
import { mqtt } from '../../platform/mqtt';
import { initSocket, socketReducer } from '../mqtt/slices';
import { DeviceStatus } from '../records/DeviceStatus';
import { houseConnection, useContact } from './connection';

const lampWith = (status: number) => ({ id: '1', status }) as DeviceRecord;
const online = lampWith(DeviceStatus.DEVICE_ONLINE_LAST_VER_ESP);
const offline = lampWith(DeviceStatus.DEVICE_OFFLINE);

beforeAll(() => install([{ slices: { socket: socketReducer, tcp: slice({ socket: null }, {}) } }]));

test('pages request values again once a device is back, even without internet, after a new connection and after an update', async () => {
  const { result, rerender } = renderHook(useContact, {
    initialProps: offline,
    wrapper: DataProvider,
  });
  const contacts = [result.current];
  const show = (device: DeviceRecord) => {
    rerender(device);
    contacts.push(result.current);
  };
  show(online);
  show(offline);
  show(online);
  const broker = await mqtt.connect({ onMessage: () => {}, onClose: () => {} } as never);
  act(() => void appStore.dispatch(initSocket(broker)));
  contacts.push(result.current);
  show({ ...online, version: '240406' });
  // The server stores the version as a text, but the device reports a number.
  show({ ...online, version: 240406 });
  expect(contacts).toEqual([0, 1, 1, 2, 3, 4, 4]);
});

test('a broker that still responds proves that there is internet, whatever the phone reports', async () => {
  const connection = await mqtt.connect({ onMessage: () => {}, onClose: () => {} } as never);
  appStore.dispatch(initSocket(connection));
  FlagGlobal.netInfo = {
    type: 'wifi',
    isConnected: true,
    isInternetReachable: false,
    details: null,
  };
  const lastPacketTime = jest.spyOn(connection, 'lastPacketTime');
  FlagGlobal.offlineSince = 60_000;
  const connections = [50_000, 60_010, 65_000].map((time) => {
    lastPacketTime.mockReturnValue(time);
    return houseConnection();
  });
  expect(connections).toEqual(['noInternet', 'noInternet', 'broker']);
});
