import { act, renderHook } from '@testing-library/react-native';
import type { DeviceRecord } from '../../app/records';
import { DataProvider } from '../../app/server/DataProvider';
import { slice } from '../../app/slice';
import { appStore } from '../../app/store';
import { install } from '../../install';
import { mqtt } from '../../platform/mqtt';
import { initSocket, socketReducer } from '../mqtt/slices';
import { DeviceStatus } from '../records/DeviceStatus';
import { useContact } from './connection';

const lampWith = (status: number) => ({ id: '1', status }) as DeviceRecord;
const online = lampWith(DeviceStatus.DEVICE_ONLINE_LAST_VER_ESP);
const offline = lampWith(DeviceStatus.DEVICE_OFFLINE);

test('pages request values again once a device is back, even without internet, and after a new connection', async () => {
  install([{ slices: { socket: socketReducer, tcp: slice({ socket: null }, {}) } }]);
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
  expect(contacts).toEqual([0, 1, 1, 2, 3]);
});
