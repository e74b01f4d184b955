import { renderHook } from '@testing-library/react-native';
import { ROOT_TYPE_WALL_SWITCH } from '../../app/constants/kinds';
import type { RoomRecord } from '../../app/records';
import { DataProvider } from '../../app/server/DataProvider';
import { appStore } from '../../app/store';
import { useActiveDeviceCount } from '../../components/tiles/countOn';
import { setRoom } from '../../device/changes/room';
import { features } from '../../features';
import { install } from '../../install';

test('counts the devices of a room that are on, but no sensors that detect something', () => {
  install(features);
  const devices = [ROOT_TYPE_WALL_SWITCH, 'vornmos', 'ocswifi'].map((root_type, id) => ({
    id: `${id}`,
    root_id: `${root_type}-${id}`,
    root_type,
    status: 1,
    value: 'on',
    is_hidden: 0,
  }));
  appStore.dispatch(setRoom([{ id: '1', name: 'Hall', devices }] as unknown as RoomRecord[]));
  const { result } = renderHook(() => useActiveDeviceCount('1'), { wrapper: DataProvider });
  expect(result.current).toBe(1);
});
