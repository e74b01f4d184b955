import { sleep } from '../app/helpers/async';
import { resumeJobs } from '../app/outbox/outbox';
import { setJobs } from '../app/outbox/slice';
import type { UserRecord } from '../app/records';
import { isChange } from '../app/server/urls';
import { appStore } from '../app/store';
import { noise, SEED } from '../device/testNoise';
import { ignoreFailure } from '../platform/ignoreFailure';
import { accountOf, deviceOf, server, startServer } from '../testServer';
import { changeRights, endShares, shareDevices } from './share';
import type { SharedUser } from './slices';

// The owner shares devices, changes permissions and ends shares, while requests and replies are slow or lost.

const { below, pick } = noise(SEED);
let isReliable = true;
startServer(async ({ url, execute }) => {
  if (isReliable) return execute();
  const chance = below(10);
  await sleep(below(3) === 0 ? below(11_000) : below(200));
  if (chance < 2) throw new TypeError('The request is lost');
  const reply = await execute();
  if (chance < 4 && isChange(url)) throw new TypeError('The reply is lost');
  return reply;
});
afterEach(() => {
  isReliable = true;
});

const permissions = [['control'], ['control', 'history'], ['history'], ['all']];

test.each(Array.from({ length: 20 }, (_, run) => [run + 1]))(
  `the server ends up with the owner’s last decision (seed ${SEED}, run %i)`,
  async () => {
    // Changes of the previous run must not delay these.
    jest.setSystemTime(Date.now() + 1_000_000);
    appStore.dispatch(setJobs([]));
    isReliable = false;
    const wanted: Record<string, string> = {};
    for (let step = 0; step < 8; step++) {
      const device = deviceOf(pick(['Fan', 'Desk lamp']));
      const account = accountOf(pick(['Minh Pham', 'Hoa Tran'])) as unknown as UserRecord;
      const permission = pick(permissions);
      const share = `${device.name}: ${account.name}`;
      const known = wanted[share];
      const action = known ? pick(['share', 'edit', 'end'] as const) : 'share';
      if (action === 'end') delete wanted[share];
      else wanted[share] = JSON.stringify(permission);
      const user = { ...account, permission: known } as unknown as SharedUser;
      const changes = {
        share: () => shareDevices([device], { field: { phone: user.phone ?? '' } }, { permission }),
        edit: () => changeRights(device, user, permission),
        end: () => endShares([{ device, person: user }]),
      };
      // A change fails if a newer one replaces it.
      void changes[action]().catch(ignoreFailure);
      await jest.advanceTimersByTimeAsync(below(3) === 0 ? below(20_000) : below(2000));
    }
    isReliable = true;
    for (let attempt = 0; attempt < 4; attempt++) {
      await resumeJobs();
      await jest.advanceTimersByTimeAsync(30_000);
    }
    const shares = server.world.shares
      .filter(({ owner }) => owner.name === 'Lan Tran')
      .map(({ row, guest, rights }) => [`${row.name}: ${guest.name}`, JSON.stringify(rights)]);
    expect(Object.fromEntries(shares)).toEqual(wanted);
  },
);
