import {
  foundLock,
  lockDataOf,
  newPlatformLock,
  type PlatformLock,
} from '../../../simulator/devices/platformLocks';
import { userReducer } from '../../account/slices/user';
import { app } from '../../app/feature';
import { RequestClient } from '../../app/server/RequestClient';
import { flushWrites } from '../../app/storage';
import { setI18nConfig } from '../../app/texts/translate';
import { device as deviceFeature } from '../../device/feature';
import { getLockDataByDevice } from '../../device/helpers/locks';
import { install } from '../../install';
import {
  LIFETIME_CYCLIC_RIVOLOCK as CYCLIC,
  LIFETIME_INTERVAL_RIVOLOCK as INTERVAL,
} from '../constants';
import { locks } from '../feature';
import { emptyForm, type FormRules, readForm } from '../parts/form';
import type { Period } from '../parts/period';
import { type NewLock, restoreUnfinished } from '../unfinished';
import {
  addAccess,
  findFingers,
  loadAccess,
  makeCodeOnce,
  makeCyclicCode,
  removeAccess,
  unlisted,
} from './access/changes';
import { limitOf, timesText } from './access/times';
import { CARD, FINGERPRINT, PASSCODE } from './access/ways';
import { completeLockData, shareLockData } from './lockData';
import { loadPassageMode, savePassageMode } from './settings/passage';
import { allowRemoteUnlock } from './settings/switches';
import { giveUp, saveNewLock, takeIntoUse, unsavedLocks } from './setUp';
import { cloud, hangLock, isNow, lan, now, openCloud, soon } from './testCloud';

install([app, deviceFeature, locks, { slices: { user: userReducer } }]);
setI18nConfig('en');
beforeEach(openCloud);
afterAll(flushWrites);

const forEver = { start: 0, end: 0 };
const ways = [
  { method: PASSCODE, store: 'passcodes' },
  { method: CARD, store: 'cards' },
  { method: FINGERPRINT, store: 'fingerprints' },
] as const;

describe.each(ways)('what opens a lock ($store)', ({ method, store }) => {
  const known = ({ state }: PlatformLock) => Object.keys(state[store]).length;
  const listed = async () => (await soon(loadAccess(now(), method))).length;
  const add = () =>
    soon(addAccess(now(), { method, name: 'Mai', digits: '24680', limit: forEver }));
  const remove = async () => {
    const [access] = await soon(loadAccess(now(), method));
    return access && soon(removeAccess(now(), method, access));
  };

  test('is known to the lock and listed, until both have forgotten it', async () => {
    const { lock } = await hangLock();
    await add();
    expect([known(lock), await listed()]).toEqual([1, 1]);
    await remove();
    expect([known(lock), await listed()]).toEqual([0, 0]);
  });

  test('is not listed when the lock has not learned it, and stays listed while the lock knows it', async () => {
    const { lock } = await hangLock();
    lock.mood = 'silent';
    await expect(add()).rejects.toThrow('out of range');
    expect([known(lock), await listed()]).toEqual([0, 0]);

    lock.mood = 'well';
    await add();
    lock.mood = 'silent';
    await expect(remove()).rejects.toThrow('out of range');
    expect([known(lock), await listed()]).toEqual([1, 1]);
  });

  test('leaves the lock again when the cloud cannot list it', async () => {
    const { lock } = await hangLock();
    cloud.isAway = '';
    await expect(add()).rejects.toThrow('No connection');
    expect([known(lock), unlisted(now(), method)]).toEqual([0, []]);
  });

  test('shows as not saved when the lock has gone meanwhile, and is saved later', async () => {
    const { lock } = await hangLock();
    cloud.isAway = '';
    const adding = addAccess(now(), { method, name: 'Mai', digits: '24680', limit: forEver });
    adding.catch(() => {});
    while (known(lock) === 0) await jest.advanceTimersByTimeAsync(50);
    lock.mood = 'silent';
    await expect(soon(adding)).rejects.toMatch('could not be saved');
    expect(unlisted(now(), method)).toMatchObject([{ name: 'Mai' }]);

    cloud.isAway = undefined;
    expect([await listed(), unlisted(now(), method)]).toEqual([1, []]);
  });

  test('can be deleted again when only the lock has forgotten it', async () => {
    const { lock } = await hangLock();
    await add();
    const [access] = await soon(loadAccess(now(), method));
    cloud.isAway = '';
    await expect(soon(removeAccess(now(), method, access as never))).rejects.toBeTruthy();
    cloud.isAway = undefined;
    expect([known(lock), await listed()]).toEqual([0, 1]);
    await remove();
    expect(await listed()).toBe(0);
  });
});

test('a code for Tuesdays opens the lock on Tuesdays only', async () => {
  jest.setSystemTime(new Date(2025, 4, 14, 9, 30)); // a Wednesday
  const { lock } = await hangLock();
  const code = await makeCyclicCode(now(), 'Cleaner', { type: 9, startHour: 8, endHour: 24 });
  const typeIt = () => {
    lock.state.isOpen = false;
    lock.model.events?.typeCode?.(lock, code);
    return lock.state.isOpen;
  };
  expect(typeIt()).toBe(false);
  jest.setSystemTime(new Date(2025, 4, 20, 9, 30));
  expect(typeIt()).toBe(true);
  const [access] = await soon(loadAccess(now(), PASSCODE));
  expect(access && timesText(PASSCODE, access)).toBe('08:00 – 00:00\nTuesdays');
  expect(() => makeCyclicCode(now(), 'x', { type: 9, startHour: 8, endHour: 8 })).toThrow();
});

test('a code that opens once tells whether it was used, and when it is too late', async () => {
  const { lock } = await hangLock();
  const code = await makeCodeOnce(now(), 'Courier');
  const text = async () => {
    const data = lock.state.events.map((event) => ({ data: JSON.stringify(event) }));
    // A damaged record hides no other.
    jest
      .spyOn(RequestClient, 'get')
      .mockResolvedValue({ status: true, data: [{ data: '{' }, ...data] } as never);
    const [access] = await soon(loadAccess(now(), PASSCODE));
    return access && timesText(PASSCODE, access);
  };
  expect(await text()).toBe('Once');
  lock.model.events?.typeCode?.(lock, code);
  expect(await text()).toBe('Once - Used');
  jest.setSystemTime(Date.now() + 6 * 3_600_000);
  expect(await text()).toBe('Once - Over');
});

test('a card for certain days holds from the first minute to the last', async () => {
  jest.setSystemTime(new Date(2025, 4, 14, 9, 12));
  const rules: FormRules = { nameLength: 50, nameTooLong: 'slock.rangeNamePswLimitTTlock' };
  const form = { ...emptyForm(CYCLIC), name: 'Mai', days: [2, 1], dailyEnd: 1050 };
  const end = new Date(2025, 4, 18, 9, 12);
  const limit = limitOf(readForm({ ...form, start: new Date(), end }, rules) as Period);
  const hours = { startTime: 480, endTime: 1050 };
  expect(limit).toEqual({
    start: new Date(2025, 4, 14).getTime(),
    end: new Date(2025, 4, 18, 23, 59, 59).getTime(),
    cyclic: [
      { weekDay: 1, ...hours },
      { weekDay: 7, ...hours },
    ],
  });
  // Untouched, it is for the whole of today.
  const ofToday = { ...emptyForm(INTERVAL), name: 'Mai' };
  expect(limitOf(readForm(ofToday, rules) as Period)).toEqual({
    start: new Date(2025, 4, 14).getTime(),
    end: new Date(2025, 4, 14, 23, 59, 59).getTime(),
  });

  await hangLock();
  await soon(addAccess(now(), { method: CARD, name: 'Mai', digits: '', limit }));
  const [card] = await soon(loadAccess(now(), CARD));
  expect(card && timesText(CARD, card)).toBe('08:00 – 17:30\nMon, Sun');
});

test('only fingers that stand in no list are found in the lock', async () => {
  const { lock } = await hangLock();
  const limit = forEver;
  await soon(addAccess(now(), { method: FINGERPRINT, name: 'Mai', digits: '', limit }));
  lock.state.fingerprints['77'] = limit;
  const listed = await soon(loadAccess(now(), FINGERPRINT));
  expect(await soon(findFingers(now(), listed))).toMatchObject([{ number: '77', name: 'Unknown' }]);
});

test('new lock data survives whatever fails after the lock has given it', async () => {
  const { lock } = await hangLock();
  const before = now();
  const old = JSON.parse(JSON.stringify(before)) as typeof before;
  jest.spyOn(RequestClient, 'post').mockRejectedValue('away');
  await expect(soon(allowRemoteUnlock(now()))).rejects.toBe('away');
  expect(getLockDataByDevice(now())).toBe(lockDataOf(lock));

  // The server gives the dead one, until it can be told.
  completeLockData(old);
  expect(getLockDataByDevice(old)).toBe(lockDataOf(lock));
  const post = jest.spyOn(RequestClient, 'post').mockResolvedValue({ status: true } as never);
  await soon(shareLockData(now()));
  expect(JSON.stringify(post.mock.lastCall)).toContain(lockDataOf(lock));
  expect(cloud.paths()).toEqual(['v3/lock/updateLockData']);
});

test('a lock stays open for everybody only while that can be seen', async () => {
  const { lock } = await hangLock();
  const mode = { isOn: true, isAllDay: false, start: 0, end: 480, days: [2, 1] };
  await soon(savePassageMode(now(), mode));
  expect(lock.state.passage).toEqual([{ weekDays: [1, 7], start: 0, end: 480 }]);
  expect(await soon(loadPassageMode(now()))).toEqual(mode);
  expect(now().passageMode).toEqual(mode);

  await soon(savePassageMode(now(), { ...mode, isOn: false }));
  expect([lock.state.passage, now().passageMode?.isOn]).toEqual([[], false]);
  expect(await soon(loadPassageMode(now()))).toEqual({ ...mode, isOn: false });
  cloud.isAway = '';
  await expect(soon(savePassageMode(now(), mode))).rejects.toThrow('No connection');
  expect([lock.state.passage, now().passageMode?.isOn]).toEqual([[], false]);
});

test('a new lock is never lost: whatever fails, its set-up goes on where it has stopped', async () => {
  const lock = newPlatformLock(cloud.world, 'a1b2c3d4e502');
  isNow({ ...lan, isHasTTlock: '0' });
  const onAccount = jest.fn();
  const taken = await soon(takeIntoUse(foundLock(lock)));
  cloud.isAway = 'v3/lock';
  await expect(soon(saveNewLock(taken, onAccount))).rejects.toThrow('No connection');

  // The app is started anew.
  cloud.isAway = undefined;
  await restoreUnfinished();
  isNow(lan);
  const post = jest.spyOn(RequestClient, 'post').mockRejectedValue('away');
  const [kept] = unsavedLocks();
  await expect(soon(saveNewLock(kept as NewLock, onAccount))).rejects.toBe('away');
  post.mockResolvedValue({ status: true, data: [{ id: '7' }] } as never);
  expect(await soon(saveNewLock(kept as NewLock, onAccount))).toEqual([{ id: '7' }]);

  const [, fields] = post.mock.lastCall as unknown as [string, Record<string, string>];
  expect(fields.root_id).toBe('a1b2c3d4e502smartrivolock');
  expect(JSON.parse(fields.data_extra ?? '').ttlock_data.lockData).toBe(lockDataOf(lock));
  expect(cloud.paths().filter((path) => path === 'v3/lock/initialize')).toHaveLength(2);
  expect([onAccount.mock.calls.length, unsavedLocks()]).toEqual([1, []]);
});

test('a new lock that nobody wants to save can be set up by others', async () => {
  const lock = newPlatformLock(cloud.world, 'a1b2c3d4e502');
  const taken = await soon(takeIntoUse(foundLock(lock)));
  expect(unsavedLocks()).toHaveLength(1);
  await soon(giveUp(taken));
  expect([lock.state.isNew, unsavedLocks()]).toEqual([true, []]);
});
