import type { DeviceRecord, RoomRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { appStore } from '../../app/store';
import { setRoom } from '../../device/changes/room';
import { features } from '../../features';
import { setDataHouse } from '../../house/slices/house';
import { install } from '../../install';
import { saveNewDevice } from './saveNewDevice';

install(features);

const lamp = (id: string, room_id: string, kind = 'dled') =>
  ({
    id,
    root_id: `${kind}-${id}`,
    root_type: kind,
    index_in_root: '1',
    name: id,
    room_id,
    data_extra: { netkey: 'n' },
  }) as unknown as DeviceRecord;

test('moves the new lamps to the room of the main lamp, but not those that already have one', async () => {
  const main = lamp('main', '1');
  const rooms = [
    { id: '1', name: 'Other devices', default_room: 1, devices: [main, lamp('new', '1')] },
    { id: '2', name: 'Loft', default_room: 0, devices: [lamp('old', '2')] },
    { id: '3', name: 'Corridor', default_room: 0, devices: [] },
  ] as unknown as RoomRecord[];
  appStore.dispatch({ type: 'INIT_USER', dataUser: { id: '1', token_id: 't' } });
  appStore.dispatch(setDataHouse({ id: '1', name: 'House', rooms }));
  appStore.dispatch(setRoom(rooms));
  const send = jest
    .spyOn(RequestClient, 'asUser')
    .mockResolvedValue({ status: true, data: undefined });
  await saveNewDevice([{ ...main, room_id: '3' }]);
  const rows = JSON.parse(String(send.mock.calls[0]?.[1]?.data));
  expect(rows.map(({ device_id, room_id }: never) => [device_id, room_id])).toEqual([
    ['main', '3'],
    ['new', '3'],
  ]);
});
