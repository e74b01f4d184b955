import { Gateway } from '../../../simulator/gateways/gateway';
import type { Lan } from '../../../simulator/gateways/lan';
import { newGateway } from '../../../simulator/gateways/models';
import { userReducer } from '../../account/slices/user';
import { type AlertRequest, setAlertHost } from '../../app/alert';
import { app } from '../../app/feature';
import { FlagGlobal } from '../../app/flags';
import type { DeviceRecord } from '../../app/records';
import { NoAnswer } from '../../app/server/exchange';
import { type Params, RequestClient } from '../../app/server/RequestClient';
import { appStore } from '../../app/store';
import { setI18nConfig, translate } from '../../app/texts/translate';
import { device } from '../../device/feature';
import { gateways } from '../../device/lan/feature';
import { childRecord, gatewayRecord, networkOf, topicOf } from '../../device/lan/testHouse';
import { setRoom } from '../../device/slices/room';
import { houseReducer } from '../../house/slices/house';
import { install } from '../../install';
import { phoneAddress } from '../../platform/udp/fake';
import type { RunControl } from '../common/useRun';
import { onboarding } from '../feature';
import { GatewaySetup } from './GatewaySetup';

jest.mock('expo-crypto', () => ({
  getRandomValues: (bytes: Uint8Array) => require('node:crypto').webcrypto.getRandomValues(bytes),
}));

install([
  app,
  device,
  gateways,
  onboarding,
  { slices: { user: userReducer, house: houseReducer } },
]);
setI18nConfig('en');
const { dispatch } = appStore;

/** What the setup told, step by step, and what it asked of the server. */
let told: string[];
let asked: string[];
let refused: string;
/** what the server then says */
let words: string | Error;
let retry: (() => unknown) | undefined;
let records: DeviceRecord[];
const run: RunControl = {
  restart: () => void told.push('search'),
  reach: (step, text) => void told.push(text ?? `step ${step}`),
  fail: (text, again) => {
    told.push(text);
    retry = again;
  },
  complete: (made = []) => {
    told.push('complete');
    records = made;
  },
};

async function until(isTrue: () => unknown) {
  const end = Date.now() + 4000;
  while (!isTrue()) {
    if (Date.now() > end) throw new Error(`still waiting for ${isTrue}; told: ${told}`);
    await new Promise((later) => setTimeout(later, 5));
  }
}

let lan: Lan | undefined;
let setup: GatewaySetup | undefined;
async function startGateway(id = 'gatewayesp-N') {
  const gateway = new Gateway(newGateway, id);
  lan = await gateway.enterLan({ address: phoneAddress, phone: phoneAddress, every: 30 });
  return gateway;
}
let restored: number;
function begin(old?: DeviceRecord) {
  setup = new GatewaySetup(run, () => restored++, old);
  setup.start();
}

/** The person's answer to the question whether it is his gateway; the second button agrees. */
let answers: number[];
let question: AlertRequest | undefined;

beforeEach(() => {
  told = [];
  asked = [];
  refused = '';
  words = 'Not today';
  retry = undefined;
  records = [];
  restored = 0;
  answers = [1];
  setAlertHost((request) => {
    question = request;
    request.buttons[answers.shift() ?? 1]?.onPress?.();
  });
  jest.spyOn(RequestClient, 'getP').mockRejectedValue('no house');
  jest.spyOn(RequestClient, 'post').mockImplementation(async (url: string, fields: Params) => {
    const action = url.split('/').pop() ?? '';
    const what = `${action} ${fields.meta_key ?? fields.topicpub ?? ''}`.trim();
    if (!what.startsWith('get')) asked.push(what);
    if (refused && what.startsWith(refused)) throw words;
    const made = { ...gatewayRecord('N'), root_id: String(fields.root_id) };
    return { status: true, data: action === 'addDeviceRoot' ? [made] : { value: '11' } } as never;
  });
  FlagGlobal.mqttServer = { server: 'broker.example', port: 1883, user: 'u', pass: 'p' };
  dispatch({ type: 'INIT_USER', dataUser: { id: 15, token_id: 't' } });
  dispatch({ type: 'SET_DATA_HOUSE', house: { id: 7, name: 'House', rooms: [] } });
  dispatch(setRoom([]));
});
afterEach(async () => {
  setup?.stop();
  await lan?.leave();
  lan = undefined;
  jest.useRealTimers();
});

test('a gateway gets its keys once the person has said that it is his, and is registered', async () => {
  const gateway = await startGateway();
  answers = [0, 1];
  begin();
  await until(() => told.length > 2);
  expect(question?.message).toContain(phoneAddress);
  expect(gateway.network).toBeUndefined();
  // He has said no: that one is passed over from now on.
  await new Promise((later) => setTimeout(later, 200));
  expect(answers).toEqual([1]);
  setup?.stop();

  begin();
  await until(() => records.length > 0);
  expect(gateway.network?.device_addr).toBeGreaterThan(11);
  expect(gateway.server).toMatchObject({ server: 'broker.example' });
  expect(asked).toEqual([
    `addDeviceRoot ${topicOf('gatewayesp-N')}/ok`,
    'addMeta gateway_info',
    'addMeta last_gateway_address',
  ]);
});

test('a gateway that refuses its keys can be tried again', async () => {
  const gateway = await startGateway();
  gateway.keysResult = 0;
  begin();
  await until(() => retry);
  expect(told.at(-1)).toBe(translate('gateway.notTaken'));
  expect(asked).toEqual([]);
  gateway.keysResult = 1;
  retry?.();
  await until(() => records.length > 0);
});

test('what the server did not note is noted later, without registering twice', async () => {
  await startGateway();
  refused = 'addMeta gateway_info';
  begin();
  await until(() => retry);
  expect(told.at(-1)).toContain('Not today');
  refused = '';
  retry?.();
  await until(() => records.length > 0);
  expect(asked.filter((what) => what.startsWith('addDeviceRoot'))).toHaveLength(1);
});

test('a gateway that was set up without the internet only has to be saved later', async () => {
  const gateway = await startGateway();
  refused = 'addDeviceRoot';
  words = new NoAnswer();
  begin();
  await until(() => retry);
  expect(told.at(-1)).toBe(translate('connectNetworkSave'));
  refused = '';
  retry?.();
  await until(() => records.length > 0);
  expect(gateway.server).toBeDefined();
});

test('a search without an end says what to do', async () => {
  jest.useFakeTimers();
  begin();
  await jest.advanceTimersByTimeAsync(31_000);
  expect(told).toEqual(['search', translate('gateway.notFound')]);
});

const own = (record: DeviceRecord) => ({ ...record, device_role: '1', name: record.id });

test('a new gateway takes over the network of an old one, with its devices', async () => {
  const old = own(gatewayRecord('A'));
  const children = [1, 2].map((channel) => own(childRecord('A', 'vornwsmesh', 7, channel)));
  dispatch(
    setRoom([
      { id: 1, name: 'Hall', devices: [old, ...children, own(childRecord('B', 'vornths', 8))] },
    ]),
  );
  const gateway = await startGateway();
  begin(old);
  await until(() => records.length > 0);
  expect(gateway.network).toMatchObject({ netkey: networkOf('A').netkey });
  expect(asked.filter((what) => what.startsWith('updateDeviceRoot'))).toEqual([
    'updateDeviceRoot u/15/house/7/vorn/7/ok',
  ]);
});

test('a gateway of the house that was reset keeps its keys and its record', async () => {
  const known = { ...own(gatewayRecord('N')), topicsub: topicOf('gatewayesp-N') };
  const child = { ...own(childRecord('N', 'vornths', 8)), topicsub: known.topicsub };
  dispatch(setRoom([{ id: 1, name: 'Hall', devices: [known, child] }]));
  const gateway = await startGateway(known.root_id);
  begin();
  await until(() => restored);
  expect(gateway.network).toMatchObject({ netkey: networkOf('N').netkey });
  expect(asked).not.toContainEqual(expect.stringContaining('addDeviceRoot'));
  expect(asked).toContain('addMeta gateway_info');
  expect(asked).not.toContainEqual(expect.stringContaining('updateDeviceRoot'));
});

test('one that has come to another person since is heard again, with its devices', async () => {
  const topicsub = 'u/3/house/7/gateway/gatewayesp-N';
  const known = { ...own(gatewayRecord('N')), topicsub };
  const child = { ...own(childRecord('N', 'vornths', 8)), topicsub };
  dispatch(setRoom([{ id: 1, name: 'Hall', devices: [known, child] }]));
  await startGateway(known.root_id);
  begin();
  await until(() => restored);
  expect(asked.filter((what) => what.startsWith('updateDeviceRoot'))).toEqual([
    `updateDeviceRoot ${topicOf('gatewayesp-N')}/ok`,
    'updateDeviceRoot u/15/house/7/vorn/8/ok',
  ]);
});
