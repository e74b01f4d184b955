import { POWER_OFF, POWER_ON } from '../app/constants/remotes';
import { resumeJobs } from '../app/outbox/outbox';
import { appStore } from '../app/store';
import { fetchListRoom } from '../device/house/loading';
import { deviceOf, rowOf, startServer } from '../testServer';
import { stateOf, storeState } from './airConditioner';

const PATH = 'Remote/updateDeviceAC';
/** ms that each request for storing a state takes to reach the server, in this order */
let delays: number[] = [];
let isDown = false;
startServer(async ({ path, execute }) => {
  if (path !== PATH) return execute();
  if (isDown) throw new TypeError('Network request failed');
  await new Promise((done) => setTimeout(done, delays.shift() ?? 0));
  return execute();
});

const air = () => deviceOf('Air-conditioner');
const onServer = () => JSON.parse(String(rowOf('Air-conditioner').more.value));
const shown = () => stateOf(air()).power;
const wait = (ms = 1000) => jest.advanceTimersByTimeAsync(ms);

async function reload() {
  appStore.dispatch(fetchListRoom());
  await wait();
}

beforeEach(async () => {
  delays = [];
  isDown = false;
  storeState(air(), { power: POWER_OFF, temp: 25 });
  await wait();
});

test('the server has the latest state, although the request before takes longer', async () => {
  delays = [3000];
  storeState(air(), { power: POWER_ON });
  await wait();
  storeState(air(), { power: POWER_OFF });
  await wait();
  await reload();
  expect(shown()).toBe(POWER_OFF);
  await wait(5000);
  expect(onServer().power).toBe(POWER_OFF);
});

test('a state that could not be stored is still shown after a reload, and stored later', async () => {
  isDown = true;
  storeState(air(), { power: POWER_ON });
  await wait();
  await reload();
  expect([shown(), onServer().power]).toEqual([POWER_ON, POWER_OFF]);
  isDown = false;
  await resumeJobs();
  await wait(20_000);
  expect(onServer().power).toBe(POWER_ON);
});

test('a newer state of another phone replaces one that could not be stored', async () => {
  isDown = true;
  storeState(air(), { power: POWER_ON });
  await wait();
  rowOf('Air-conditioner').more.value = JSON.stringify({ power: POWER_OFF, temp: 18 });
  isDown = false;
  await reload();
  await resumeJobs();
  await wait(20_000);
  expect([stateOf(air()).temp, onServer().temp]).toEqual([18, 18]);
});
