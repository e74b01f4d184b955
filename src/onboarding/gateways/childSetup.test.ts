import type { Device } from '../../../simulator/devices/device';
import { Gateway } from '../../../simulator/gateways/gateway';
import { meshSwitch, newGateway } from '../../../simulator/gateways/models';
import { userReducer } from '../../account/slices/user';
import { app } from '../../app/feature';
import { FlagGlobal } from '../../app/flags';
import { addFlashHost } from '../../app/flash';
import { NoAnswer } from '../../app/server/exchange';
import { type Params, RequestClient } from '../../app/server/RequestClient';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { creatRootIdSensor } from '../../bluetooth/adverts';
import { device } from '../../device/feature';
import { gateways } from '../../device/lan/feature';
import { STEP_1_SEND_INFO, setStepConfigDeviceChild } from '../../device/lan/slices';
import { childRecord, gatewayRecord, networkOf, topicOf } from '../../device/lan/testHouse';
import { onMessageReceived } from '../../device/mqtt/router';
import { setRoom } from '../../device/slices/room';
import { houseReducer } from '../../house/slices/house';
import { install } from '../../install';
import { broker } from '../../platform/mqtt/fake';
import { familyFeature } from '../../testFeature';
import { onboarding } from '../feature';
import { saveChildAgain } from './childSetup';

const switches = familyFeature('switches');

jest.mock('expo-crypto', () => ({
  getRandomValues: (bytes: Uint8Array) => require('node:crypto').webcrypto.getRandomValues(bytes),
}));

const features = [
  app,
  device,
  gateways,
  onboarding,
  switches,
  { slices: { user: userReducer, house: houseReducer } },
];
const { dispatch, getState } = appStore;
const progress = () => getState().gatewayProcess;

/** What the server was asked, as "addMeta last_gateway_address 12". */
let asked: string[] = [];
let refused = '';
/** what the server then says */
let words: string | Error = 'refused';

let gateway: Gateway;
let lamp: Device;
const OLD_ID = 'vornwsmesh-0123456789A7';

async function server(url: string, params: Params) {
  const action = url.split('/').pop() ?? '';
  const network = String(params.value ?? '').startsWith('{') ? JSON.parse(`${params.value}`) : null;
  const value = network ? `${network.device_addr} ${network.netkey}` : (params.value ?? '');
  const what = `${action} ${params.meta_key ?? params.topicpub ?? params.root_id ?? ''} ${value}`;
  asked.push(what.trim());
  if (refused && what.startsWith(refused)) throw words;
  const made = { ...childRecord('A', 'vornwsmesh', 8), id: 'new', root_id: params.root_id };
  return { status: true, data: (action === 'addDeviceRoot' ? [made] : { value: '11' }) as never };
}

beforeAll(() => {
  install(features);
  addFlashHost({ show: () => {} });
});
beforeEach(async () => {
  jest.useFakeTimers();
  asked = [];
  refused = '';
  words = 'refused';
  broker.reset();
  jest.spyOn(RequestClient, 'post').mockImplementation(server as never);
  jest.spyOn(RequestClient, 'getP').mockRejectedValue('no house');

  dispatch({ type: 'INIT_USER', dataUser: { id: 15, token_id: 't' } });
  dispatch({ type: 'SET_DATA_HOUSE', house: { id: 7, name: 'House', rooms: [] } });
  dispatch({ type: 'RESET_GATEWAY_REDUCER' });
  const devices = [1, 2, 3].map((channel) => childRecord('A', 'vornwsmesh', 7, channel));
  dispatch(setRoom([{ id: 1, name: 'Hall', devices: [gatewayRecord('A'), ...devices] }]));

  gateway = new Gateway(newGateway, 'gatewayesp-A', {
    publish: (topic, bytes) => broker.send(topic, new Uint8Array(bytes)),
    listen: (topic, hear) => broker.onCommand(topic, ({ bytes }) => hear(Buffer.from(bytes))),
  });
  gateway.setUp(networkOf('A'), topicOf('A'));
  lamp = gateway.add(meshSwitch, 'vornwsmesh-00AA00AA00AA', 2);
  const socket = await broker.connect({
    onMessage: (message: never) => onMessageReceived(dispatch, getState, message),
    onClose: () => {},
  } as never);
  dispatch({ type: 'CONNECT_COMPLETE', socket });
  asked = [];
});
afterEach(async () => {
  await jest.advanceTimersByTimeAsync(60_000);
  jest.useRealTimers();
});

const addressOf = (id: string) =>
  gateway.children.find(({ device }) => device.id === id)?.mark.device_addr;
const begin = () => {
  FlagGlobal.deviceGatewayConfig = gatewayRecord('A');
  dispatch(setStepConfigDeviceChild(STEP_1_SEND_INFO));
};

test('a device that asks is only counted while nobody sets one up on this phone', async () => {
  gateway.ask(lamp);
  gateway.ask(lamp);
  await jest.advanceTimersByTimeAsync(1000);
  expect(progress().numberDevicesPendingConfig).toBe(1);
  expect(addressOf(lamp.id)).toBe(0);
  expect(asked).toEqual([]);
  await jest.advanceTimersByTimeAsync(30_000);
  expect(progress().numberDevicesPendingConfig).toBe(0);
});

test('a new device gets an address of its own and is registered; a second one has to wait', async () => {
  const second = gateway.add(meshSwitch, 'vornwsmesh-00BB00BB00BB');
  begin();
  gateway.ask(lamp);
  gateway.ask(second);
  gateway.ask(lamp);
  await jest.advanceTimersByTimeAsync(1000);
  const address = addressOf(lamp.id);
  expect(address).toBeGreaterThan(11);
  expect(addressOf(second.id)).toBe(0);
  expect(asked.filter((request) => !request.startsWith('getList'))).toEqual([
    'getMeta last_gateway_address',
    // The note is written before the address is used.
    `addMeta last_gateway_address ${address}`,
    `addDeviceRoot u/15/house/7/vorn/${address}/ok`,
    `addMeta gateway_child_info ${address} ${'A'.repeat(16)}`,
  ]);
  expect(progress()).toMatchObject({ stepConfigChild: 3, error: '' });
  expect(progress().devices.map(({ id }) => id)).toEqual(['new']);
});

test.each<[string, isSavedLater: boolean]>([
  // It waits for its keys, and asks for them again.
  ['addMeta last', false],
  ['addDeviceRoot', true],
  ['addMeta gateway', true],
])('a device for which the server refuses "%s" can be tried again', async (step, isSavedLater) => {
  refused = step;
  begin();
  gateway.ask(lamp);
  await jest.advanceTimersByTimeAsync(1000);
  expect(progress().error).toContain('refused');
  expect(progress().devices).toEqual([]);

  refused = '';
  expect(saveChildAgain()).toBe(isSavedLater);
  await jest.advanceTimersByTimeAsync(1000);
  expect(progress().devices).toHaveLength(isSavedLater ? 1 : 0);
  expect(asked.filter((request) => request.startsWith('addDeviceRoot')).length).toBeLessThan(3);
});

test.each(['', 'updateDeviceRoot', 'addMeta gateway'])(
  'a device that the user has had before is restored (refused: "%s")',
  async (step) => {
    refused = step;
    const known = gateway.add(meshSwitch, OLD_ID, 3);
    begin();
    gateway.ask(known);
    await jest.advanceTimersByTimeAsync(1000);
    const address = addressOf(OLD_ID);
    expect(address).toBeGreaterThan(7);
    const updates = asked.filter((request) => request.startsWith('updateDeviceRoot'));
    expect(updates).toEqual(Array(3).fill(`updateDeviceRoot u/15/house/7/vorn/${address}/ok`));
    expect(asked).not.toContainEqual(expect.stringContaining('addDeviceRoot'));
    expect(progress().error).toBe(step && translate('configSaveFail', { error: 'refused' }));
    expect(progress().stepConfigChild).toBe(step ? 2 : 3);
  },
);

test('where a device is heard now is told later when the server cannot be reached', async () => {
  refused = 'addMeta gateway';
  words = new NoAnswer();
  begin();
  gateway.ask(gateway.add(meshSwitch, OLD_ID, 3));
  await jest.advanceTimersByTimeAsync(1000);
  expect(progress().error).toBe(translate('connectNetworkSave'));
  // The person does not wait for it.
  dispatch({ type: 'RESET_GATEWAY_REDUCER' });
  refused = '';
  asked = [];
  await jest.advanceTimersByTimeAsync(60_000);
  expect(asked.filter((request) => request.startsWith('addMeta gateway'))).toHaveLength(3);
});

test('reads advertisements', () => {
  const bytes = [0x0a, 0xff, 1, 2, 3];
  expect(creatRootIdSensor({ serviceData: { 1827: { bytes } } })).toBe('0AFF01');
  expect(creatRootIdSensor({})).toBe('');
});
