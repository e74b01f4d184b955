import { PHONE_KEYS } from '../account/signOut';
import { userReducer } from '../account/slices/user';
import { KEY_RECEIVED_ELSEWHERE, KEY_SHARED_USERS } from '../app/constants/storageKeys';
import { app } from '../app/feature';
import type { DeviceRecord, HouseRecord, Reply, UserRecord } from '../app/records';
import { type Params, RequestClient } from '../app/server/RequestClient';
import { flushWrites, forgetAllBut, getLocalStorage } from '../app/storage';
import { appStore } from '../app/store';
import type { DeviceSharing } from '../device/family';
import { device as deviceFeature } from '../device/feature';
import { getDeviceById } from '../device/lookup';
import { setRoom } from '../device/slices/room';
import { testFamily } from '../device/testFamily';
import { HousePresenter } from '../house/HousePresenter';
import { leaveSharedHouse } from '../house/received';
import { houseReducer, setDataHouse } from '../house/slices/house';
import { install } from '../install';
import { lacksAccess } from './access';
import { withLamps } from './devices';
import { endHouseShare, endLeftovers, endShares } from './ending';
import { sharing } from './feature';
import { myLeftovers, restoreLeftovers } from './leftovers';
import { getListPermissionByDevice, wholePermission } from './permissions';
import { restoreReceived } from './received';
import {
  isValidPhoneNumber,
  phoneOfContact,
  readSharedUsers,
  recipientField,
  saveSharedUserToStorage,
} from './recipients';
import { readShareCode } from './screens/ScanQRScreenShareDevice';
import { changeRights, shareDevice, shareHouses } from './share';
import { type SharedUser, type ShareListEntry, setCheckTimeLimit } from './slices';
import { getListTimeLimit, getTimeShareUser, removeUserFromPeriod } from './timeLimits';

const cloud: DeviceSharing = {
  grant: jest.fn(async () => {}),
  withdraw: jest.fn(async () => {}),
  given: jest.fn(() => [9]),
  accept: jest.fn(async () => {}),
  toLeave: ({ data_extra }) => ({ lockId: (data_extra as { lockId?: number })?.lockId }),
  held: jest.fn(async () => []),
};
const release = jest.fn(async () => {});
install([
  app,
  deviceFeature,
  sharing,
  {
    slices: { user: userReducer, house: houseReducer },
    families: [testFamily(['lock'], { sharing: cloud, removal: { release } })],
  },
]);
const { dispatch, getState } = appStore;

const record = (root_type: string, more: object = {}) =>
  ({ id: '1', root_id: 'r', root_type, type: root_type, name: 'x', ...more }) as DeviceRecord;

let posted: [string, Params][];
let answer: (url: string) => Partial<Reply>;
beforeEach(() => {
  posted = [];
  answer = () => ({});
  jest.spyOn(RequestClient, 'post').mockImplementation(async (url, fields) => {
    const name = url.split('/').at(-1) ?? '';
    posted.push([name, fields]);
    return { status: true, data: null, ...answer(name) } as Reply<never>;
  });
  dispatch({ type: 'INIT_USER', dataUser: { id: 7, token_id: 't', phone: '0900' } });
});

afterAll(flushWrites);

test.each([
  [
    'a lamp',
    record('wallsw'),
    'control alarm condition setting_basic setting_advanced history notify_offline',
  ],
  [
    'a radar',
    record('rada'),
    'alarm condition setting_basic setting_advanced history notify_offline',
  ],
  [
    'the relay of a radar',
    record('rada', { type: 'switch' }),
    'control alarm condition setting_basic setting_advanced history notify_offline',
  ],
  [
    'an alarm',
    record('thief'),
    'condition alarm setting_basic setting_advanced history notify_offline',
  ],
  [
    'an old RF hub',
    record('hsrf', { version: '15.2' }),
    'setting_basic setting_advanced history notify_offline',
  ],
  [
    'a new RF hub',
    record('hsrf', { version: '16.0' }),
    'alarm setting_basic setting_advanced history notify_offline',
  ],
  ['a camera', record('camera2v'), ''],
  ['nothing', null, ''],
])('what can be allowed with %s', (_, device, keys) => {
  expect(
    getListPermissionByDevice(device)
      .map(({ id }) => id)
      .join(' '),
  ).toBe(keys);
});

test('all rights are sent as one, fewer by their names', () => {
  const items = getListPermissionByDevice(record('wallsw'));
  expect(wholePermission(items)).not.toContain('notify_offline');
  expect(wholePermission(items.map((item) => ({ ...item, isCheck: true })))).toEqual(['all']);
  expect(wholePermission(items.map((item) => ({ ...item, isCheck: false })))).toEqual([]);
});

test('phone numbers reach the server in one form', () => {
  expect(
    ['+84 912 345 678', '84912345678', '0912 345 678', '+1 201 555'].map(phoneOfContact),
  ).toEqual(['0912345678', '0912345678', '0912345678', '+1201555']);
  expect(recipientField('+84 912 345 678', true)).toEqual({ phone: '0912345678' });
  expect(['0912', ' 0912 ', '000', '', '+849', '09a'].map(isValidPhoneNumber)).toEqual([
    true,
    true,
    false,
    false,
    false,
    false,
  ]);
});

test('those with whom something was shared last are offered first', async () => {
  const share = (name: string, more: object) =>
    saveSharedUserToStorage(KEY_SHARED_USERS, { name, ...more });
  for (const phone of ['01', '02', '03', '04', '05', '03']) await share(phone, { phone });
  await share('Minh', { phone: '06', email: 'm@x.vn' });
  const { phoneUsers, emailUsers } = await readSharedUsers(KEY_SHARED_USERS);
  expect(phoneUsers.map(({ phone }) => phone)).toEqual(['03', '05', '04', '02']);
  expect(emailUsers.map(({ name }) => name)).toEqual(['Minh']);
});

describe('a lock, which lives in another cloud too', () => {
  const person = { field: { phone: '01' }, account: { id: 9, token_id: '' } as UserRecord };
  const names = () => posted.map(([name]) => name).filter((name) => !name.startsWith('get'));

  test('is opened there once the server has shared it', async () => {
    await shareDevice([record('lock')], person, { permission: ['control'] });
    expect(names()).toEqual(['shareDevice']);
    expect(cloud.grant).toHaveBeenCalledTimes(1);
  });
  test('gets no key for somebody who may not control it', async () => {
    await shareDevice([record('lock')], person, { permission: ['history'] });
    expect(cloud.grant).not.toHaveBeenCalled();
  });
  test('is shared whole when all rights are ticked', async () => {
    await shareDevice([record('lock')], person, { permission: ['all'] });
    expect(posted[0]?.[1]).toMatchObject({ permission: '["all"]', share_permission: 1 });
    expect(cloud.grant).toHaveBeenCalledTimes(1);
  });
  test('is shared nowhere when either side refuses', async () => {
    jest.mocked(cloud.grant)?.mockRejectedValueOnce('no key');
    await expect(shareDevice([record('lock')], person)).rejects.toBe('no key');
    expect(names()).toEqual(['shareDevice', 'deleteMultiDevice']);
    jest.mocked(cloud.grant)?.mockClear();
    jest.spyOn(RequestClient, 'post').mockRejectedValueOnce('refused');
    await expect(shareDevice([record('lock')], person)).rejects.toBe('refused');
    expect(cloud.grant).not.toHaveBeenCalled();
  });
  test('is shared with the house in which it is, and no longer when that ends', async () => {
    // The house was never opened on this phone: it holds none of its devices.
    const house = { id: 3, name: 'Lake house' } as HouseRecord;
    const data = [{ id: 2 }, { ...house, rooms: [{ id: 1, devices: [record('lock')] }] }];
    jest.spyOn(RequestClient, 'get').mockResolvedValue({ status: true, data } as never);
    expect(await shareHouses([house], person, 1)).toEqual([]);
    expect(cloud.grant).toHaveBeenCalledTimes(1);

    jest.mocked(RequestClient.get).mockImplementation(
      async (url) =>
        ({
          status: true,
          data: url.includes('getListHome') ? data : url.includes('Shared') ? [] : person.account,
        }) as never,
    );
    await endHouseShare({ ...house, phone: '01' });
    expect(names()).toEqual(['shareHome', 'deleteHomeShared']);
    const lock = expect.objectContaining({ root_type: 'lock' });
    expect(cloud.withdraw).toHaveBeenCalledWith(lock, 9, expect.any(Function));

    // The other one can leave too.
    jest.spyOn(HousePresenter.prototype, 'leaveHouse').mockImplementation();
    await leaveSharedHouse(house);
    expect(release).toHaveBeenCalledWith(lock, expect.objectContaining({ isOwner: false }));
    // The answer was lost: the list of his houses tells whether he has left.
    const mine = { ...house, user_home_id: 5 };
    let received: object[] = [];
    jest.spyOn(RequestClient, 'post').mockRejectedValue('It is not shared.');
    jest.mocked(RequestClient.get).mockImplementation(async (url) => {
      return { status: true, data: url.includes('getListReceived') ? received : [] } as never;
    });
    await expect(leaveSharedHouse(mine)).resolves.toEqual({});
    received = [mine];
    await expect(leaveSharedHouse(mine)).rejects.toBe('It is not shared.');
  });
  beforeEach(() => void jest.mocked(cloud.grant)?.mockClear());
});

describe('what a person has of a device goes with its share', () => {
  const minh = { id: 9, phone: '01', name: 'Minh' };
  const lock = record('lock');
  let people: object[];
  let houses: object[];
  const end = (device = lock) =>
    endShares([{ devices: [device], person: minh }], async () => {
      people = [];
    });
  beforeEach(() => {
    people = [{ ...minh, device_role: 2 }];
    houses = [];
    answer = (url) => (url === 'getListUserHasDevice' ? { data: people } : {});
    jest.spyOn(RequestClient, 'get').mockImplementation(async (url) => {
      if (url.includes('getListShared')) return { status: true, data: houses } as never;
      const data = [{ id: 3, rooms: [{ id: 1, devices: [lock] }] }];
      return { status: true, data: url.includes('getListHome') ? data : minh } as never;
    });
    jest.mocked(cloud.withdraw)?.mockReset().mockResolvedValue();
  });

  test('is tried again until it is gone, also after a restart', async () => {
    jest.mocked(cloud.withdraw)?.mockRejectedValue('The cloud is away');
    expect(await end()).toMatchObject([{ device: { name: 'x' }, person: { name: 'Minh' } }]);
    await flushWrites();
    await restoreLeftovers();
    expect(myLeftovers(lock)).toHaveLength(1);
    // Somebody else on this phone cannot take it back.
    dispatch({ type: 'INIT_USER', dataUser: { id: 8, token_id: 'u' } });
    expect(await endLeftovers()).toEqual([]);
    dispatch({ type: 'INIT_USER', dataUser: { id: 7, token_id: 't' } });
    jest.mocked(cloud.withdraw)?.mockResolvedValue();
    expect(await endLeftovers()).toEqual([]);
    expect(cloud.withdraw).toHaveBeenCalledTimes(2);
    expect(myLeftovers()).toEqual([]);
  });

  test('goes at the next start when he has refused it, of which only his phone knows', async () => {
    const asked = answer;
    answer = (url) => (url.includes('InfoUser') ? { data: [minh] } : asked(url));
    const load = (root_id: string) =>
      sharing.onHouseLoad([
        { id: 1, name: '', devices: [{ ...lock, root_id, device_role: '1' }] } as never,
      ]);
    await load('still shared');
    expect(cloud.withdraw).not.toHaveBeenCalled();
    people = [];
    await load('refused');
    expect(cloud.withdraw).toHaveBeenCalledTimes(1);
  });

  test('stays while he has it with the house', async () => {
    houses = [{ id: 3, phone: '01', user_home_id: 5 }];
    expect(await end()).toEqual([]);
    expect(cloud.withdraw).not.toHaveBeenCalled();
  });

  test('goes when the answer was lost, and stays when the server refuses', async () => {
    const lost = () =>
      endShares([{ devices: [lock], person: minh }], async () => {
        people = [];
        throw 'No answer';
      });
    expect(await lost()).toEqual([]);
    expect(cloud.withdraw).toHaveBeenCalledTimes(1);
    people = [{ ...minh, device_role: 2 }];
    const refused = endShares([{ devices: [lock], person: minh }], () => Promise.reject('No'));
    await expect(refused).rejects.toBe('No');
    await endLeftovers();
    expect(cloud.withdraw).toHaveBeenCalledTimes(1);
  });

  test('is his hours too, which do not hold up the rest', async () => {
    const gate = record('gate', { id: '2' });
    answer = (url) => {
      if (url === 'deleteTimeLimit') throw 'Server away';
      return url === 'getListUserHasDevice' ? { data: people } : {};
    };
    const share = { person: minh, devices: [gate, lock] };
    const left = await endShares([share], async () => {
      people = [];
    });
    expect([left, myLeftovers().map(({ what }) => what)]).toEqual([[], ['hours']]);
    expect(cloud.withdraw).toHaveBeenCalledTimes(1);
    answer = () => ({ data: [] });
    await endLeftovers();
    expect(myLeftovers()).toEqual([]);
  });

  test('follows his rights: who may no longer open a lock has no key', async () => {
    const user = { ...minh, device_role: 2, permission: '["control","history"]' };
    people = [{ ...user, permission: '["history"]' }];
    await changeRights(lock, user, ['history']);
    expect(cloud.withdraw).toHaveBeenCalledTimes(1);
    jest.mocked(cloud.grant)?.mockClear();
    await changeRights(lock, { ...user, permission: '["history"]' }, ['all']);
    expect(cloud.grant).toHaveBeenCalledTimes(1);
    jest.mocked(cloud.grant)?.mockRejectedValueOnce('no key');
    posted = [];
    const more = changeRights(lock, { ...user, permission: '["history"]' }, ['all']);
    await expect(more).rejects.toBe('no key');
    expect(posted.map(([, { permission }]) => permission)).toEqual(['["all"]', '["history"]']);
  });
});

test('who has a lock has a key, whether he came with the house or has scanned its code', async () => {
  const [minh, hoa] = [
    { id: 9, name: 'Minh', phone: '01' },
    { id: 10, name: 'Hoa', phone: '02' },
  ] as SharedUser[];
  const members = [{ id: 3, phone: '02', user_home_id: 5 }];
  jest.spyOn(RequestClient, 'get').mockImplementation(async (url) => {
    const data = url.includes('getListShared') ? members : hoa;
    return { status: true, data } as never;
  });
  dispatch(setDataHouse({ id: 3, name: 'Lake house' } as HouseRecord));
  jest.mocked(cloud.grant)?.mockClear();
  // The lock is newer than the share of the house; Minh has one key already.
  const lock = record('lock', { root_id: 'new', device_role: '1' });
  await sharing.onHouseLoad([{ id: 1, name: '', devices: [lock] }] as never);
  expect(cloud.grant).toHaveBeenCalledTimes(1);
  expect(cloud.grant).toHaveBeenCalledWith(lock, hoa);

  const may = { ...(hoa as SharedUser), permission: '["control"]' };
  expect([
    lacksAccess(lock, minh as SharedUser),
    lacksAccess(lock, may),
    lacksAccess(lock, { ...may, permission: '["history"]' }),
    lacksAccess(record('wallsw'), may),
  ]).toEqual([false, true, false, false]);
});

describe('a device of somebody else leaves the cloud of its maker with its share', () => {
  const data_extra = { lockId: 3, lockData: 'secret' };
  const his = record('lock', { id: '5', device_role: '2', data_extra });
  const load = (...devices: DeviceRecord[]) =>
    sharing.onHouseLoad([{ id: 1, name: '', devices }] as never);
  let received: DeviceRecord[];
  let offered: DeviceRecord[];
  let others: DeviceRecord[];
  beforeEach(() => {
    received = [his];
    offered = [];
    others = [];
    release.mockReset().mockResolvedValue();
    jest.spyOn(RequestClient, 'getP').mockImplementation(async () => {
      return { status: true, data: received } as never;
    });
    jest.spyOn(RequestClient, 'get').mockImplementation(async (url) => {
      const houses = [{ id: 4, rooms: [{ id: 2, devices: others }] }];
      const data = url.includes('getListHome') ? houses : url.includes('Pending') ? offered : [];
      return { status: true, data } as never;
    });
  });

  test('although the app was closed at that moment, and the cloud is away at first', async () => {
    await load(his);
    await flushWrites();
    await restoreReceived();
    received = [];
    release.mockRejectedValueOnce('The cloud is away');
    for (const _ of [1, 2, 3]) await load();
    expect(release).toHaveBeenCalledTimes(2);
  });

  test('although he had signed out, or accepted it on a phone that he has lost', async () => {
    await load(his);
    await forgetAllBut(PHONE_KEYS);
    await restoreReceived();
    expect(await getLocalStorage(KEY_RECEIVED_ELSEWHERE)).toEqual([
      { userId: 7, device: { root_id: 'r', root_type: 'lock', data_extra: { lockId: 3 } } },
    ]);
    received = [];
    await load();
    expect(release).toHaveBeenCalledTimes(1);

    jest.mocked(cloud.held)?.mockResolvedValueOnce([{ root_id: 'lost', root_type: 'lock' }]);
    dispatch({ type: 'INIT_USER', dataUser: { id: 7, token_id: 'new', phone: '0900' } });
    for (const _ of [1, 2]) await load();
    expect(release).toHaveBeenCalledTimes(2);
    expect(release).toHaveBeenCalledWith(
      expect.objectContaining({ root_id: 'lost' }),
      expect.objectContaining({ isOwner: false }),
    );
  });

  test('but not before: in another house, offered anew, become his own, or with a silent server', async () => {
    await load(his);
    await load();
    received = [];
    offered = [his];
    await load();
    offered = [];
    others = [{ ...his, device_role: '1' }];
    await load();
    jest.mocked(RequestClient.getP).mockRejectedValue('No answer');
    await load();
    expect(release).not.toHaveBeenCalled();
  });
});

describe('hours of a door', () => {
  const day = { time_start: '08:00', time_end: '17:00', user: [12, 13] };
  const night = { time_start: '22:00', time_end: '06:00', user: ['13'] };
  const shown = () => getState().timeLimit.listTimeLimit;

  test('are shown for ids of both sorts, and keep their marks when others are added', () => {
    getListTimeLimit(JSON.stringify([day]));
    dispatch(setCheckTimeLimit({ ...day, user: [] }));
    getListTimeLimit([day, night], false);
    expect(shown().map(({ isCheck }) => isCheck)).toEqual([true, undefined]);
    expect([12, '13', 1].map((id) => getTimeShareUser(shown(), id).length)).toEqual([1, 2, 0]);
    getListTimeLimit('{');
    expect(shown()).toHaveLength(2);
    getListTimeLimit(undefined);
    expect(shown()).toEqual([]);
  });

  test('stay for the others when one person is taken out', async () => {
    const door = record('door', { limit_use: JSON.stringify([day]) });
    dispatch(setRoom([{ id: 1, name: 'Hall', devices: [door] }]));
    const left = [{ ...day, user: [13] }];
    answer = () => ({ data: left });
    await removeUserFromPeriod(door, day, 12);
    expect(posted[0]?.[1]).toMatchObject({ arr_user_id: '["12"]', time_start: '08:00' });
    expect(getDeviceById('1')?.limit_use).toBe(JSON.stringify(left));
  });
});

test.each([
  ['{"user_share":7,"device_id":"12"}', { user_share: 7, device_id: '12' }],
  [
    '{"user_share":7,"device_id":"12","code":"a","more":{"x":1}}',
    { user_share: 7, device_id: '12', code: 'a' },
  ],
  ['{"device_id":"12"}', undefined],
  ['null', undefined],
  ['https://example.com', undefined],
])('a scanned code: %s', (code, offer) => {
  expect(readShareCode(code)).toEqual(offer);
});

test('the lamp that leads a network brings each of the others once', () => {
  const lamp = (id: string, index: number) =>
    record('dled', { id, data_extra: { netkey: 'n', index } }) as ShareListEntry;
  const all = [lamp('root', 0), lamp('a', 1), lamp('b', 2)];
  const taken = (...places: number[]) =>
    withLamps(
      places.map((place) => all[place] as ShareListEntry),
      all,
    ).map(({ id }) => id);
  expect(taken(0)).toEqual(['root', 'a', 'b']);
  expect(taken(0, 1)).toEqual(['root', 'a', 'b']);
  expect(taken(1)).toEqual(['a']);
});
