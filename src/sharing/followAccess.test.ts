import type { Share } from '../../simulator/world';
import { KEY_SET_DEVICES_CAR } from '../app/constants/storageKeys';
import { dispatchPush } from '../app/lifecycle';
import { addFlashHost } from '../app/messages/flash';
import * as pages from '../app/navigation/pages';
import { currentHouse } from '../app/session';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { fetchListRoom } from '../device/house/loading';
import { canControl } from '../device/rights/rights';
import { enterHouse, loadHouses } from '../house/loading';
import { syncStore } from '../platform/syncStore';
import { accountOf, deviceOf, rowOf, server, startServer } from '../testServer';
import { updateDeviceCarById } from './favourites';
import { checkAccessNow, followAccess } from './followAccess';

/** Whether the server leaves out permissions in the record of a single device */
let areRightsMissing = false;
startServer(async ({ path, execute }) => {
  const reply: { data?: object } = await execute();
  if (areRightsMissing && path === 'Device/getInfo')
    Object.assign(reply.data ?? {}, { permission: null, share_permission: null });
  return reply;
});

test('the owner’s changes apply to a gate in the guest’s open app', async () => {
  const { world } = server;
  const row = rowOf('Field gate');
  const rooms = world.houses.flatMap((house) => house.rooms);
  const room = rooms.find(({ rows }) => rows.includes(row));
  const [owner, guest] = [accountOf('Minh Pham'), accountOf('Lan Tran')];
  const house = world.houses.find((one) => one.owner === owner);
  if (!room || !house) throw new Error('The rooms are missing');
  house.members = [];
  room.rows = room.rows.filter((one) => one !== row);
  house.rooms[0]?.rows.push(row);
  const share: Share = { row, owner, guest, room, rights: ['control'] };
  world.shares.push(share);
  followAccess([{ ...deviceOf('Field gate'), device_role: '2' }]);

  row.more.limit_use = '[{"time_start":"01:00","time_end":"02:00","user":["5"]}]';
  share.rights = ['history'];
  await jest.advanceTimersByTimeAsync(31_000);
  expect(deviceOf('Field gate')).toMatchObject({
    limit_use: row.more.limit_use,
    permission: '["history"]',
  });

  // The server reports changed permissions like a new share.
  share.rights = ['control'];
  dispatchPush({ data: { notifyType: 'SHARE_DEVICE' }, isTapped: false });
  await jest.advanceTimersByTimeAsync(1000);
  expect(deviceOf('Field gate').permission).toBe('["control"]');

  // The message about the end of the share is lost.
  world.shares = [];
  await jest.advanceTimersByTimeAsync(31_000);
  expect(() => deviceOf('Field gate')).toThrow();
  followAccess([]);
});

test('the owner’s changes apply to a lamp in the guest’s open app', async () => {
  const { world } = server;
  const [room] = world.houses[0]?.rooms ?? [];
  if (!room) throw new Error('The room is missing');
  const [owner, guest] = [accountOf('Minh Pham'), accountOf('Lan Tran')];
  for (const house of world.houses) if (house.owner === owner) house.members = [];
  const share: Share = { row: rowOf('Lanterns'), owner, guest, room, rights: ['control'] };
  world.shares.push(share);
  appStore.dispatch(fetchListRoom());
  await jest.advanceTimersByTimeAsync(1000);
  expect(deviceOf('Lanterns').permission).toBe('["control"]');
  areRightsMissing = true;
  await checkAccessNow(deviceOf('Lanterns'));
  areRightsMissing = false;
  expect(deviceOf('Lanterns').permission).toBe('["control"]');
  // The car and widgets control devices without the app, so it must update what they contain.
  const inCar = () => syncStore.get(KEY_SET_DEVICES_CAR + currentHouse()?.id);
  updateDeviceCarById([deviceOf('Lanterns').id]);
  expect(inCar()).toContain('Lanterns');
  share.rights = ['history'];
  await jest.advanceTimersByTimeAsync(31_000);
  expect(deviceOf('Lanterns').permission).toBe('["history"]');
  await jest.advanceTimersByTimeAsync(1000);
  expect(inCar()).toBe('[]');
  followAccess([]);
});

test('the page of a lamp soon shows the owner’s changes, although the guest has many lamps', async () => {
  const { world } = server;
  const [room] = world.houses[0]?.rooms ?? [];
  if (!room) throw new Error('The room is missing');
  const [owner, guest] = [accountOf('Minh Pham'), accountOf('Lan Tran')];
  for (const house of world.houses) if (house.owner === owner) house.members = [];
  const share = (name: string): Share => ({
    row: rowOf(name),
    owner,
    guest,
    room,
    rights: ['control', 'history'],
  });
  const shares = [share('Lanterns'), share('Pond pump')];
  world.shares.push(...shares);
  appStore.dispatch(fetchListRoom());
  await jest.advanceTimersByTimeAsync(1000);
  const params = { deviceId: deviceOf('Pond pump').id };
  jest.spyOn(pages, 'openRoutes').mockReturnValue([{ key: '', name: 'infoDevice', params }]);
  for (const one of shares) one.rights = ['control'];
  await jest.advanceTimersByTimeAsync(31_000);
  expect(deviceOf('Pond pump').permission).toBe('["control"]');
  followAccess([]);
});

test('a guest who was refused learns at once that the owner now permits it', async () => {
  const { world } = server;
  const [room] = world.houses[0]?.rooms ?? [];
  if (!room) throw new Error('The room is missing');
  const [owner, guest] = [accountOf('Minh Pham'), accountOf('Lan Tran')];
  for (const house of world.houses) if (house.owner === owner) house.members = [];
  const share: Share = { row: rowOf('Pond pump'), owner, guest, room, rights: ['history'] };
  world.shares.push(share);
  appStore.dispatch(fetchListRoom());
  await jest.advanceTimersByTimeAsync(1000);
  const shown: string[] = [];
  const removeHost = addFlashHost({ show: ({ description }) => shown.push(description) });

  expect(canControl(deviceOf('Pond pump'))).toBe(false);
  await jest.advanceTimersByTimeAsync(1000);
  expect(shown).toEqual([translate('noAdmin')]);
  share.rights = ['control'];
  expect(canControl(deviceOf('Pond pump'))).toBe(false);
  await jest.advanceTimersByTimeAsync(1000);
  expect(shown.at(-1)).toBe(translate('permittedNow'));
  expect(canControl(deviceOf('Pond pump'))).toBe(true);
  removeHost();
  followAccess([]);
});

test('a member of a house with only lamps learns that their permissions have changed, or that they lost the house', async () => {
  const house = server.world.houses.find(({ name }) => name === 'Lake house');
  const [member] = house?.members ?? [];
  if (!house || !member) throw new Error('The house has no member');
  enterHouse((await loadHouses()).find(({ name }) => name === 'Lake house') ?? null);
  appStore.dispatch(fetchListRoom());
  await jest.advanceTimersByTimeAsync(1000);
  expect(deviceOf('Lanterns').permission).toBe('["all"]');
  member.permission = 2;
  await jest.advanceTimersByTimeAsync(31_000);
  expect(deviceOf('Pond pump').permission).toBe('["control","history"]');
  house.members = [];
  await jest.advanceTimersByTimeAsync(31_000);
  expect(currentHouse()?.name).toBe('Garden street 12');
  followAccess([]);
});
