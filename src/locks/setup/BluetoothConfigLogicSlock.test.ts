import { lock } from '../../../simulator/devices/locks';
import { Air } from '../../../simulator/peripherals/air';
import type { Peripheral } from '../../../simulator/peripherals/peripheral';
import { sorts } from '../../../simulator/peripherals/sorts';
import { bluetoothRadio } from '../../../simulator/phoneRadio/bluetooth';
import { app } from '../../app/feature';
import { type Params, RequestClient } from '../../app/server/RequestClient';
import { setI18nConfig } from '../../app/texts/translate';
import { bluetoothRoad } from '../../bluetooth/feature';
import { discoverNewDevice } from '../../bluetooth/newDevices';
import { emptyHouse, openHouse, record, show, testFeature, turn } from '../../bluetooth/testHouse';
import { device } from '../../device/feature';
import { gateways } from '../../device/lan/feature';
import { install } from '../../install';
import type { RunControl } from '../../onboarding/common/useRun';
import { onboarding } from '../../onboarding/feature';
import { plugRadio } from '../../platform/bluetooth/fake';
import { locks } from '../feature';
import { BluetoothConfigLogicSlock, macOf } from './BluetoothConfigLogicSlock';

const air = new Air();
plugRadio(bluetoothRadio(() => air));
install([app, device, gateways, bluetoothRoad, locks, onboarding, testFeature]);
setI18nConfig('en');

const ID = 'smartlook-0123456789AB';
let told: string[];
let retry: (() => unknown) | undefined;
let refused: string;
let asked: [request: string, fields: Params][];
let near: Peripheral;
let logic: BluetoothConfigLogicSlock;
const run: RunControl = {
  restart: () => void told.push('search'),
  reach: (step) => void told.push(`step ${step}`),
  fail: (text, again) => {
    told.push(text);
    retry = again;
  },
  complete: (made = []) => void told.push(`complete ${made.length}`),
};

beforeAll(openHouse);
beforeEach(async () => {
  await emptyHouse();
  told = [];
  asked = [];
  refused = '';
  jest.spyOn(RequestClient, 'getP').mockRejectedValue('no house');
  jest.spyOn(RequestClient, 'post').mockImplementation(async (url: string, fields: Params) => {
    const request = url.split('/').at(-1) ?? '';
    asked.push([request, fields]);
    if (request === refused) throw 'Not today';
    return { status: true, data: [{ id: 'new', root_id: fields.root_id }] } as never;
  });
  near = air.place(lock, sorts.lock, ID);
  near.isNew = true;
  const found = discoverNewDevice({ id: near.address, advertising: near.advertisement() });
  if (!found) throw new Error('It is not found');
  logic = new BluetoothConfigLogicSlock(found, run, () => void told.push('done'));
});
afterEach(() => logic.stop());

test.each([false, true])(
  'a lock that waits for its set-up is registered once, with its address (known: %s)',
  async (isKnown) => {
    if (isKnown) show(record(ID, 'smartlook'));
    logic.connectDevice();
    await turn(4000);
    const [[, device] = [], [, meta] = []] = asked;
    const topicsub = isKnown ? `u/15/${ID}/1` : expect.stringMatching(`^u/15/${ID}/\\d+$`);
    expect(device).toMatchObject({ root_id: ID, topicsub });
    expect(JSON.parse(String(meta?.value)).mac).toEqual([0xab, 0x89, 0x67, 0x45, 0x23, 0x01]);
    expect(asked).toHaveLength(2);
    expect(near.heard).toEqual([{ cmd: 1, u: 15 }, { cmd: 4 }]);
  },
);

test('a lock whose address is not noted is not done, and is not registered twice', async () => {
  refused = 'addMeta';
  logic.connectDevice();
  await turn(4000);
  expect(told.at(-1)).toMatch('Not today');
  refused = '';
  retry?.();
  await turn(100);
  expect(told.at(-1)).toBe('complete 1');
  expect(asked.filter(([request]) => request === 'addDeviceRoot')).toHaveLength(1);
});

test('of a lock that sleeps the person learns what to do', async () => {
  near.mood = 'silent';
  logic.connectDevice();
  await turn(16_000);
  expect([told.at(-1), asked]).toEqual([expect.stringMatching('does not answer'), []]);
});

test('an address of zeros is none', () => {
  expect(['00:00:00:00:00:00', [0, 0, 0, 0, 0, 0], undefined].map((mac) => macOf({ mac }))).toEqual(
    [undefined, undefined, undefined],
  );
});
