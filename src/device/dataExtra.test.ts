import type { DeviceRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { slice } from '../app/slice';
import { flushWrites } from '../app/storage';
import { appStore, installSlices } from '../app/store';
import { changeDataExtra } from './dataExtra';
import { getDeviceById } from './lookup';
import { roomReducer, setRoom, updateDevice } from './slices/room';

const post = jest.spyOn(RequestClient, 'post');
const changes = () => post.mock.calls.filter(([, params]) => 'data_extra' in params);
const sent = () => changes().map(([, params]) => JSON.parse(String(params.data_extra)));
const lamp = () => getDeviceById('1') as DeviceRecord;

/** what the server keeps with each record */
let stored: unknown;
/** the next change comes to nothing, or something else happens first */
let beforeStoring: (() => void) | undefined;

beforeEach(() => {
  installSlices({ room: roomReducer, user: slice({ id: 7, token_id: 't' }, {}) } as never);
  const device = { id: '1', root_type: 'wallsw', data_extra: { index: 4 } } as DeviceRecord;
  appStore.dispatch(setRoom([{ id: 1, name: 'Hall', devices: [device] }]));
  stored = { index: 4 };
  beforeStoring = undefined;
  post.mockReset().mockImplementation(async (_url, { data_extra }) => {
    if (data_extra === undefined)
      return {
        status: 1,
        data: { id: '1', root_id: 'lamp', root_type: 'wallsw', data_extra: stored },
      };
    const first = beforeStoring;
    beforeStoring = undefined;
    first?.();
    stored = JSON.parse(String(data_extra));
    return { status: 1, data: null };
  });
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
  beforeStoring = () => {
    const device = lamp();
    device.data_extra = { index: 5 };
    appStore.dispatch(updateDevice(device));
  };
  await changeDataExtra(lamp(), (extra) => Object.assign(extra, { ledRole: 1 }));
  expect(lamp().data_extra).toEqual({ index: 5, ledRole: 1 });

  beforeStoring = () => {
    throw 'No';
  };
  const refused = changeDataExtra(lamp(), (extra) => Object.assign(extra, { ledRole: 2 }));
  const next = changeDataExtra(lamp(), (extra) => Object.assign(extra, { netkey: 'abc' }));
  await expect(refused).rejects.toBe('No');
  await next;
  expect(lamp().data_extra).toEqual({ index: 5, ledRole: 1, netkey: 'abc' });
});

test('what another phone has changed since stays', async () => {
  stored = JSON.stringify({ index: 4, netkey: 'xyz', listTopicPub: ['a'] });
  await changeDataExtra(lamp(), (extra) => {
    extra.listTopicPub = [...(extra.listTopicPub ?? []), 'b'];
  });
  expect(sent()).toEqual([{ index: 4, netkey: 'xyz', listTopicPub: ['a', 'b'] }]);
  expect(lamp().data_extra).toEqual({ index: 4, listTopicPub: ['a', 'b'] });
});

test('nothing is stored over what nobody could read', async () => {
  post.mockRejectedValueOnce('The server is busy');
  const change = changeDataExtra(lamp(), (extra) => Object.assign(extra, { ledRole: 1 }));
  await expect(change).rejects.toBe('The server is busy');
  expect(sent()).toEqual([]);
});

test('the settings of an air-conditioner go to where the server keeps remotes', async () => {
  const remote = { ...lamp(), id: '2', root_type: 'irchild2' } as DeviceRecord;
  appStore.dispatch(setRoom([{ id: 1, name: 'Hall', devices: [remote] }]));
  await changeDataExtra(remote, (extra) => Object.assign(extra, { temp_max: 28 }));
  expect(changes()[0]?.[0]).toContain('updateDeviceAC');
  expect(sent()).toEqual([{ index: 4, temp_max: 28 }]);
});
