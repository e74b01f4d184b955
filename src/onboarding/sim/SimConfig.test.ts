import { defaultKeys, open, seal } from '../../../simulator/ciphers';
import { userReducer } from '../../account/slices/user';
import { app } from '../../app/feature';
import type { DeviceRecord } from '../../app/records';
import { type Params, RequestClient } from '../../app/server/RequestClient';
import { appStore } from '../../app/store';
import { setI18nConfig } from '../../app/texts/translate';
import { device } from '../../device/feature';
import { gateways } from '../../device/lan/feature';
import { onMessageReceived } from '../../device/mqtt/router';
import { initSocket } from '../../device/mqtt/slices';
import { setRoom } from '../../device/slices/room';
import { houseReducer } from '../../house/slices/house';
import { install } from '../../install';
import { broker, mqtt } from '../../platform/mqtt/fake';
import type { RunControl } from '../common/useRun';
import { onboarding } from '../feature';
import { SimConfig } from './SimConfig';
import { simIdOf } from './settings';

install([
  app,
  device,
  gateways,
  onboarding,
  { slices: { user: userReducer, house: houseReducer } },
]);
setI18nConfig('en');
const { dispatch, getState } = appStore;

const ROOT_ID = 'swsim2-0123456789AB';
const SIM = '8401234567890123';

let told: string[];
let asked: [request: string, fields: Params][];
let config: SimConfig;
const run: RunControl = {
  restart: () => void told.push('search'),
  reach: (step) => void told.push(`step ${step}`),
  fail: (text) => void told.push(text),
  complete: (made = []) => void told.push(`complete ${made.length}`),
};

/** A device with this card that answers so; gives what it was told. */
function meet(answer: object) {
  const heard: string[] = [];
  const topic = `swsim/${SIM}/settings`;
  broker.onCommand(topic, ({ bytes }) => {
    heard.push(open(Buffer.from(Buffer.from(bytes).toString(), 'base64'), defaultKeys));
    const words = seal(JSON.stringify(answer), defaultKeys).toString('base64');
    setTimeout(() => broker.send(`${topic}/ok`, words), 10);
  });
  return heard;
}
const asking = (name: string) =>
  asked.filter(([request]) => request === name).map(([, fields]) => fields);

beforeEach(async () => {
  jest.useFakeTimers({ now: 1_712_345_678_900 });
  broker.reset();
  told = [];
  asked = [];
  jest.spyOn(RequestClient, 'getP').mockRejectedValue('no house');
  jest.spyOn(RequestClient, 'post').mockImplementation(async (url: string, fields: Params) => {
    asked.push([url.split('/').at(-1) ?? '', fields]);
    return { status: true, data: [{ id: 'new', root_id: fields.root_id }] } as never;
  });
  dispatch({ type: 'INIT_USER', dataUser: { id: 7, token_id: 't' } });
  dispatch({ type: 'SET_DATA_HOUSE', house: { id: 7, name: 'House', rooms: [] } });
  dispatch(setRoom([]));
  const link = { address: 'ws://broker', clientId: 'test', user: '', password: '' };
  const onMessage = (message: Parameters<typeof onMessageReceived>[2]) =>
    onMessageReceived(dispatch, getState, message);
  dispatch(initSocket(await mqtt.connect({ ...link, onMessage, onClose: () => {} })));
  config = new SimConfig(run, () => void told.push('done'));
});
afterEach(() => jest.useRealTimers());

test('the device is known by 16 digits of its card', () => {
  expect(
    ['89840123456789012345', '8984012345678901234', '123456789012345678'].map(simIdOf),
  ).toEqual([SIM, SIM, '123456789012345678']);
});

test('a new device learns whose it is and is registered with its topics', async () => {
  const heard = meet({ device_id: ROOT_ID, result: 1 });
  config.start(SIM);
  await jest.advanceTimersByTimeAsync(1000);
  expect(heard).toEqual(['{"swsim":1,"u":7,"code":1712345678,"gatezov":1,"swsim2":1,"swsim3":1}']);
  const topicsub = `u/7/swsim/${ROOT_ID}/active/1712345678`;
  expect(asking('addDeviceRoot')).toMatchObject([{ topicsub, topicpub: `${topicsub}/ok` }]);
  expect(told.at(-1)).toBe('complete 1');
});

test('a known device gets new topics and keeps its records', async () => {
  dispatch(setRoom([{ id: 1, name: 'Hall', devices: [{ root_id: ROOT_ID } as DeviceRecord] }]));
  meet({ device_id: ROOT_ID, result: 1 });
  config.start(SIM);
  await jest.advanceTimersByTimeAsync(1000);
  expect(asking('addDeviceRoot')).toEqual([]);
  expect(asking('updateDeviceRoot')).toMatchObject([{ root_id: ROOT_ID }]);
  expect(told.at(-1)).toBe('done');
});

test.each<[string, object, string]>([
  ['refuses', { device_id: ROOT_ID, result: 2 }, 'did not take'],
  ['is another one', { device_id: 'swsim2-FFFF', result: 1 }, 'did not take'],
  ['gives an id that would change the topic', { device_id: '+/x', result: 1 }, 'did not take'],
])('a device that %s is not registered', async (_, answer, text) => {
  meet(answer);
  config.start(SIM, ROOT_ID);
  await jest.advanceTimersByTimeAsync(1000);
  expect([told.at(-1), asking('addDeviceRoot')]).toEqual([expect.stringMatching(text), []]);
});

test('whoever comes back while the device still wakes up hears its answer', async () => {
  config.start(SIM);
  await jest.advanceTimersByTimeAsync(50_000);
  config.stop();
  config.start(SIM);
  await jest.advanceTimersByTimeAsync(15_000);
  broker.send(
    `swsim/${SIM}/settings/ok`,
    seal(JSON.stringify({ device_id: ROOT_ID, result: 1 }), defaultKeys).toString('base64'),
  );
  await jest.advanceTimersByTimeAsync(1000);
  expect(told.at(-1)).toBe('complete 1');
});

test('silence and a missing connection say what to do', async () => {
  config.start(SIM);
  await jest.advanceTimersByTimeAsync(61_000);
  expect(told.at(-1)).toMatch('does not answer');
  broker.drop();
  config.start(SIM);
  await jest.advanceTimersByTimeAsync(10);
  expect(told.at(-1)).toMatch('internet');
});
