import { lockDataOf } from '../../../simulator/devices/platformLocks';
import { lockCloudTokens } from '../../../simulator/server/lockCloud';
import { userReducer } from '../../account/slices/user';
import { app } from '../../app/feature';
import { FlagGlobal } from '../../app/flags';
import { signedIn, signedOut } from '../../app/lifecycle';
import type { UserRecord } from '../../app/records';
import { Unanswered } from '../../app/server/exchange';
import { RequestClient } from '../../app/server/RequestClient';
import { setDataUserTTlock } from '../../app/slices/setting';
import { flushWrites } from '../../app/storage';
import { appStore } from '../../app/store';
import { setI18nConfig } from '../../app/texts/translate';
import { extraOf } from '../../device/extraOf';
import { device as deviceFeature } from '../../device/feature';
import { getLockDataByDevice } from '../../device/helpers/locks';
import { setRoom } from '../../device/slices/room';
import { install } from '../../install';
import { locks } from '../feature';
import { setControlSlock } from '../slock/command';
import { unfinished } from '../unfinished';
import { controlTTlockRemote, listEkeyTTlock } from './actions';
import { openThroughCloud, operateNearby } from './control';
import { lockRemoval } from './removal';
import { lockSharing, takeOwnKey } from './sharing';
import { TTlockAPIs_ } from './TTlockAPIs';
import { cloud, hangLock, isNow, lan, now, openCloud, soon } from './testCloud';

const { dispatch, getState } = appStore;
install([app, deviceFeature, locks, { slices: { user: userReducer } }]);
setI18nConfig('en');

const mai = { id: 16, token_id: 'm', phone: '0987654321', name: 'Mai' } as UserRecord;

beforeEach(() => {
  openCloud();
});
afterAll(flushWrites);

describe('the lock cloud', () => {
  test('is signed in to once for all, with an account that is made when there is none', async () => {
    await Promise.all([listEkeyTTlock(), listEkeyTTlock()]);
    await listEkeyTTlock();
    const login = ['oauth2/token', 'v3/user/register', 'oauth2/token'];
    expect(cloud.paths()).toEqual([...login, ...Array(3).fill('v3/key/list')]);
  });

  test('gives a new login when it no longer takes the old one', async () => {
    await listEkeyTTlock();
    lockCloudTokens(cloud.world).clear();
    cloud.requests.length = 0;
    await listEkeyTTlock();
    expect(cloud.paths()).toEqual(['v3/key/list', 'oauth2/token', 'v3/key/list']);
  });

  test('says in its own words what has failed, without another login', async () => {
    await listEkeyTTlock();
    cloud.requests.length = 0;
    await expect(controlTTlockRemote(99)).rejects.toBe('The lock does not exist');
    expect(cloud.paths()).toEqual(['v3/lock/unlock']);
  });

  test('is given up when it does not answer in time', async () => {
    await listEkeyTTlock();
    jest.mocked(fetch).mockReturnValueOnce(new Promise(() => {}));
    await expect(soon(listEkeyTTlock())).rejects.toThrow(/internet|connection/i);
  });

  test('keeps the login for the next start, and forgets it with the user', async () => {
    await signedIn(lan);
    const login = getState().setting.dataLoginTtlock;
    expect(login?.access_token).toMatch(/^lock-cloud/);
    expect(cloud.requests.some(({ address }) => address.includes('lock-cloud-'))).toBe(false);

    TTlockAPIs_.restore(null);
    cloud.requests.length = 0;
    await flushWrites();
    await signedIn(lan);
    await listEkeyTTlock();
    expect(cloud.paths()).toEqual(['v3/key/list']);

    isNow(null);
    await signedOut(lan);
    await expect(listEkeyTTlock()).rejects.toMatch(/sign in|session/i);
    expect(cloud.paths()).toEqual(['v3/key/list']);
  });

  test('gives no login to somebody who has signed out meanwhile', async () => {
    const login = TTlockAPIs_.refreshTokens();
    isNow(mai);
    await expect(login).rejects.toBeTruthy();
    expect(getState().setting.dataLoginTtlock).toBeNull();
  });
});

test('a lock nearby is opened, and one that is away is not', async () => {
  const { lock } = await hangLock();
  await soon(operateNearby(now(), true));
  expect([lock.state.isOpen, now().battery]).toEqual([true, 76]);
  lock.state.isNear = false;
  await soon(operateNearby(now(), false));
  expect(lock.state.isOpen).toBe(true);
});

test('somebody at the door is let in through the cloud once the server agrees', async () => {
  const { lock } = await hangLock();
  lock.state.server = 'cloud';
  const letIn = () => soon(setControlSlock(now(), () => openThroughCloud(now())));
  jest.mocked(RequestClient.post).mockRejectedValueOnce('Not now');
  expect(await letIn()).toBe(false);
  expect(cloud.paths()).toEqual([]);
  // Nobody has said that the lock saves power.
  expect(await letIn()).toBe(true);
  expect([cloud.paths(), lock.state.isOpen]).toEqual([['v3/lock/unlock'], true]);
});

describe('removal', () => {
  test('makes the lock new again before the cloud forgets it', async () => {
    const { lock, lockId } = await hangLock();
    await soon(
      lockRemoval.release?.(now(), { isOwner: true, isCameraCloud: false }) as Promise<void>,
    );
    expect(lock.state.isNew).toBe(true);
    await expect(controlTTlockRemote(lockId)).rejects.toBe('The lock does not exist');
  });

  test('leaves all as it is while the lock is away, or is somebody else’s', async () => {
    const { lock } = await hangLock();
    lock.state.isNear = false;
    const release = (isOwner: boolean) =>
      soon(lockRemoval.release?.(now(), { isOwner, isCameraCloud: false }) as Promise<void>);
    await expect(release(true)).rejects.toThrow('out of range');
    await release(false);
    expect([lock.state.isNew, cloud.paths()]).toEqual([false, []]);
  });
});

const withdraw = async () => lockSharing.withdraw?.(now(), mai.id, async () => []);

test('whoever gets a lock shared opens it with a key of his own, until it is taken or given back', async () => {
  const { lock } = await hangLock();
  const share = async () => {
    isNow(lan);
    dispatch(setDataUserTTlock(null));
    await lockSharing.grant?.(now(), mai);
    isNow(mai);
    dispatch(setDataUserTTlock(null));
    const [room] = getState().room.room ?? [];
    dispatch(setRoom([{ ...room, devices: [{ ...now(), device_role: '2' }] }] as never));
    await lockSharing.accept?.(now());
  };
  await share();
  expect(getLockDataByDevice(now())).toBe(lockDataOf(lock));
  // Everybody who has the lock reads its settings.
  expect(extraOf(now()).data_lock_share).toEqual({ rivolock_16: { keyId: expect.any(Number) } });
  expect(await listEkeyTTlock()).toHaveLength(1);

  await withdraw();
  expect(await listEkeyTTlock()).toEqual([]);

  await share();
  expect(await listEkeyTTlock()).toHaveLength(1);
  await lockRemoval.release?.(now(), { isOwner: false, isCameraCloud: false });
  expect(await listEkeyTTlock()).toEqual([]);
});

/** On Mai's phone, which then is Lan's again. */
async function atMai<T>(act: () => Promise<T>): Promise<T> {
  isNow(mai);
  dispatch(setDataUserTTlock(null));
  const result = await act();
  isNow(lan);
  dispatch(setDataUserTTlock(null));
  return result;
}
const keysOfMai = async () => (await atMai(listEkeyTTlock)).length;

test('a key of which the cloud has not told goes once her phone has noted it, and is missed until then', async () => {
  await hangLock();
  const { netInfo } = FlagGlobal;
  FlagGlobal.netInfo = { isConnected: true } as never;
  cloud.isMute = 'v3/key/send';
  await expect(lockSharing.grant?.(now(), mai)).rejects.toThrow(Unanswered);
  cloud.isMute = undefined;
  await expect(withdraw()).rejects.toThrow(Unanswered);
  // Lan gives her another one.
  await lockSharing.grant?.(now(), mai);
  await atMai(async () => {
    const hers = { ...now(), device_role: '2' };
    dispatch(setRoom([{ id: 1, name: 'Study', devices: [hers] }]));
    await lockSharing.accept?.(hers);
  });
  await withdraw();
  expect(await keysOfMai()).toBe(0);
  FlagGlobal.netInfo = netInfo;
});

/** Mai opens the page of the lock, which she has. */
const openAtMai = () =>
  atMai(async () => {
    const owners = now();
    dispatch(setRoom([{ id: 1, name: 'Study', devices: [{ ...owners, device_role: '2' }] }]));
    await takeOwnKey(now());
    const { data_extra, ownLockData } = now();
    dispatch(
      setRoom([{ id: 1, name: 'Study', devices: [{ ...owners, data_extra, ownLockData }] }]),
    );
  });

test('of two keys none is left when a share ends, or its owner hears that one may be', async () => {
  await hangLock();
  const { netInfo } = FlagGlobal;
  FlagGlobal.netInfo = { isConnected: true } as never;
  const shareUnheard = async () => {
    cloud.isMute = 'v3/key/send';
    await expect(lockSharing.grant?.(now(), mai)).rejects.toThrow(Unanswered);
    cloud.isMute = undefined;
  };
  await lockSharing.grant?.(now(), mai);
  await openAtMai();
  await shareUnheard();
  expect(await keysOfMai()).toBe(2);
  // Her phone has not looked since.
  await expect(withdraw()).rejects.toThrow(Unanswered);
  await expect(withdraw()).rejects.toThrow(Unanswered);
  expect(await keysOfMai()).toBe(1);

  await lockSharing.grant?.(now(), mai);
  await shareUnheard();
  await openAtMai();
  expect(await keysOfMai()).toBe(3);
  await withdraw();
  expect(await keysOfMai()).toBe(0);
  FlagGlobal.netInfo = netInfo;
});

test('another phone of the owner takes back an earlier key too', async () => {
  await hangLock();
  await lockSharing.grant?.(now(), mai);
  cloud.isAway = 'v3/key/delete';
  await lockSharing.grant?.(now(), mai);
  cloud.isAway = undefined;
  expect(await keysOfMai()).toBe(2);
  expect(unfinished('keys')).toEqual([]);
  await withdraw();
  expect(await keysOfMai()).toBe(0);
});

test('a key that nobody has used yet is taken back too, however often the lock was shared', async () => {
  await hangLock();
  await lockSharing.grant?.(now(), mai);
  await lockSharing.grant?.(now(), mai);
  expect(await keysOfMai()).toBe(1);
  cloud.isAway = 'v3/key/delete';
  await expect(withdraw()).rejects.toThrow(/internet/i);
  cloud.isAway = undefined;
  await withdraw();
  expect(await keysOfMai()).toBe(0);

  // The server has not taken the note of the key: the phone has it.
  jest.mocked(RequestClient.post).mockRejectedValue('Server away');
  const known = { ...mai, isHasTTlock: '1' };
  await expect(lockSharing.grant?.(now(), known)).rejects.toBe('Server away');
  expect(await keysOfMai()).toBe(1);
  await withdraw();
  expect(await keysOfMai()).toBe(0);
});
