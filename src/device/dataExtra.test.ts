import type { DeviceRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { slice } from '../app/slice';
import { flushWrites } from '../app/storage';
import { appStore, installSlices } from '../app/store';
import { changeDataExtra } from './dataExtra';
import { getDeviceById } from './lookup';
import { roomReducer, setRoom, updateDevice } from './slices/room';

const post = jest.spyOn(RequestClient, 'post');
const sent = () => post.mock.calls.map(([, params]) => JSON.parse(String(params.data_extra)));
const lamp = () => getDeviceById('1') as DeviceRecord;

beforeEach(() => {
  installSlices({ room: roomReducer, user: slice({ id: 7, token_id: 't' }, {}) } as never);
  const device = { id: '1', root_type: 'wallsw', data_extra: { index: 4 } } as DeviceRecord;
  appStore.dispatch(setRoom([{ id: 1, name: 'Hall', devices: [device] }]));
  post.mockReset().mockResolvedValue({ status: 1, data: null });
});
afterEach(() => flushWrites());

test('two settings that are changed at the same time both stay', async () => {
  const old = lamp();
  await Promise.all([
    changeDataExtra(old, (extra) => Object.assign(extra, { ledRole: 1 })),
    changeDataExtra(old, (extra) => Object.assign(extra, { netkey: 'abc' })),
  ]);
  expect(sent()).toEqual([
    { index: 4, ledRole: 1 },
    { index: 4, ledRole: 1, netkey: 'abc' },
  ]);
  expect(lamp().data_extra).toEqual({ index: 4, ledRole: 1, netkey: 'abc' });
});

test('what the device tells meanwhile is kept; a refused change leaves all as it was', async () => {
  post.mockImplementationOnce(async () => {
    const device = lamp();
    device.data_extra = { index: 5 };
    appStore.dispatch(updateDevice(device));
    return { status: 1, data: null };
  });
  await changeDataExtra(lamp(), (extra) => Object.assign(extra, { ledRole: 1 }));
  expect(lamp().data_extra).toEqual({ index: 5, ledRole: 1 });

  post.mockRejectedValueOnce('No');
  const refused = changeDataExtra(lamp(), (extra) => Object.assign(extra, { ledRole: 2 }));
  const next = changeDataExtra(lamp(), (extra) => Object.assign(extra, { netkey: 'abc' }));
  await expect(refused).rejects.toBe('No');
  await next;
  expect(lamp().data_extra).toEqual({ index: 5, ledRole: 1, netkey: 'abc' });
});

test('the settings of an air-conditioner go to where the server keeps remotes', async () => {
  const remote = { ...lamp(), id: '2', root_type: 'irchild2' } as DeviceRecord;
  appStore.dispatch(setRoom([{ id: 1, name: 'Hall', devices: [remote] }]));
  await changeDataExtra(remote, (extra) => Object.assign(extra, { temp_max: 28 }));
  expect(post.mock.calls[0]?.[0]).toContain('updateDeviceAC');
  expect(sent()).toEqual([{ index: 4, temp_max: 28 }]);
});
