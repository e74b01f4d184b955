import { keysOfId, open } from '../../../simulator/ciphers';
import { clockSwitch } from '../../../simulator/devices/clockSwitch';
import { Air } from '../../../simulator/peripherals/air';
import type { Mood, Peripheral } from '../../../simulator/peripherals/peripheral';
import { door, sorts } from '../../../simulator/peripherals/sorts';
import { bluetoothRadio } from '../../../simulator/phoneRadio/bluetooth';
import { app } from '../../app/feature';
import { type Params, RequestClient } from '../../app/server/RequestClient';
import { appStore } from '../../app/store';
import { setI18nConfig } from '../../app/texts/translate';
import { bluetoothRoad } from '../../bluetooth/feature';
import { discoverNewDevice } from '../../bluetooth/newDevices';
import {
  connectBroker,
  emptyHouse,
  openHouse,
  record,
  show,
  testFeature,
  turn,
} from '../../bluetooth/testHouse';
import { device } from '../../device/feature';
import { gateways } from '../../device/lan/feature';
import { install } from '../../install';
import { plugRadio } from '../../platform/bluetooth/fake';
import { broker } from '../../platform/mqtt/fake';
import { familyFeature } from '../../testFeature';
import type { RunControl } from '../common/useRun';
import { onboarding } from '../feature';
import { BluetoothConfigLogic } from './BluetoothConfigLogic';

const doors = familyFeature('doors');
const locks = familyFeature('locks');

const air = new Air();
plugRadio(bluetoothRadio(() => air));
install([app, device, gateways, bluetoothRoad, locks, onboarding, testFeature, doors]);
setI18nConfig('en');

const ID = 'kestiswrtc-0123456789AB';
const wifi = { wifiName: 'Lan home', wifiPass: 'home-wifi-31' };

let told: string[];
let retry: (() => unknown) | undefined;
const run: RunControl = {
  restart: () => void told.push('search'),
  reach: (step) => void told.push(`step ${step}`),
  fail: (text, again) => {
    told.push(text);
    retry = again;
  },
  complete: (made = []) => void told.push(`complete ${made.length}`),
};

let near: Peripheral;
let logic: BluetoothConfigLogic;
let registered: Params[];
/** what the device was told last */
const settings = () => near.heard.at(-1);

/** A device that waits for its set-up nearby. */
function meet(peripheral: Peripheral) {
  near = peripheral;
  near.isNew = true;
  const found = discoverNewDevice({ id: near.address, advertising: near.advertisement() });
  if (!found) throw new Error('It is not found');
  logic = new BluetoothConfigLogic(found, run, {
    onReady: () => void told.push('which network?'),
    onDone: () => void told.push('restored'),
  });
}

beforeAll(openHouse);
beforeEach(async () => {
  await emptyHouse();
  told = [];
  retry = undefined;
  registered = [];
  jest.spyOn(RequestClient, 'getP').mockRejectedValue('no house');
  jest.spyOn(RequestClient, 'post').mockImplementation(async (url: string, fields: Params) => {
    if (url.endsWith('addDeviceRoot')) registered.push(fields);
    return { status: true, data: [{ id: 'new', root_id: fields.root_id }] } as never;
  });
  meet(air.place(clockSwitch, sorts.named, ID));
});
afterEach(() => logic.stop());

/** Connects the device, and gives it its network when it asks for one. */
async function setUp(network = wifi) {
  logic.connectDevice();
  await turn(2000);
  logic.setInfoConfig(network);
  await turn(2000);
}

test('a new device tells the networks that it sees, gets one, and is registered with its topics', async () => {
  await setUp();
  const { listWifi } = appStore.getState().ConfigDeviceBluetooth;
  expect(listWifi.map(({ ssid }) => ssid)).toEqual(['Lan home', 'Neighbours']);
  const topicsub = expect.stringMatching(/^u\/15\/kestiswrtc-0123456789AB\/\d+$/);
  expect(registered).toMatchObject([{ root_id: ID, topicsub }]);
  const { topicsub: sub, topicpub: pub } = registered[0] ?? {};
  expect(settings()).toEqual({ cmd: 3, pub, sub, ssid: 'Lan home', pass: 'home-wifi-31' });
  expect(told).toEqual(['search', 'which network?', 'step 1', 'step 2', 'complete 1']);
  expect(near.phone).toBeUndefined();
});

test('one that needs no network is ready at once', async () => {
  await setUp({ wifiName: '', wifiPass: '' });
  expect([settings()?.ssid, registered.length]).toEqual(['', 1]);
});

test('a known device gets its old topics back and is not registered again', async () => {
  show(record(ID, 'kestiswrtc'));
  await setUp();
  expect(settings()?.sub).toBe(`u/15/${ID}/1`);
  expect([told.at(-1), registered]).toEqual(['restored', []]);
});

test('a door that was reset gets its settings back from its own copy', async () => {
  const id = 'sdoor5-0123456789AB';
  await connectBroker();
  show(record(id, 'sdoor5'));
  meet(air.place(door, sorts.named, id));
  await setUp();
  const [command] = broker.published.filter(({ topic }) => topic === `u/15/${id}/1`);
  expect(JSON.parse(open(command?.bytes ?? new Uint8Array(), keysOfId(id)))).toMatchObject({
    sdr: 151,
  });
});

test('a wrong password can be corrected, also when the device has left meanwhile', async () => {
  await setUp({ ...wifi, wifiPass: 'wrong' });
  expect(registered).toEqual([]);
  await turn(60_000);
  expect(told.at(-1)).toMatch('could not join the Wi-Fi');
  retry?.();
  expect(told.at(-1)).toBe('which network?');
  near.leave();
  logic.setInfoConfig(wifi);
  await turn(4000);
  expect([told.at(-1), settings()?.pass]).toEqual(['complete 1', wifi.wifiPass]);
});

test.each([
  ['is saved when the person says so', false],
  ['is saved when he has left', true],
])('a device whose link is lost while it joins the Wi-Fi %s', async (_, hasLeft) => {
  logic.connectDevice();
  await turn(2000);
  logic.setInfoConfig(wifi);
  await turn(60);
  if (hasLeft) logic.leave();
  near.leave();
  await turn(60);
  if (!hasLeft) {
    expect([told.at(-1), registered]).toEqual([expect.stringMatching('save it'), []]);
    logic.save();
  }
  await turn(60_000);
  expect(registered).toHaveLength(1);
});

test('a device that joins the Wi-Fi while the person leaves is saved all the same', async () => {
  logic.connectDevice();
  await turn(2000);
  logic.setInfoConfig(wifi);
  // It has given its receipt, and has not joined yet.
  await turn(60);
  expect(registered).toEqual([]);
  logic.leave();
  await turn(2000);
  expect([registered.length, near.phone]).toEqual([1, undefined]);
});

test.each<[string, () => void]>([
  ['is not there', () => Object.assign(near, { refusals: 9 })],
  ['says nothing', () => Object.assign(near, { mood: 'silent' satisfies Mood })],
])('of a device that %s the person learns what to do', async (_, change) => {
  change();
  logic.connectDevice();
  await turn(20_000);
  expect(told.at(-1)).toMatch('does not answer');
  Object.assign(near, { refusals: 0, mood: 'well' satisfies Mood });
  retry?.();
  await turn(2000);
  expect(told.at(-1)).toBe('which network?');
});
