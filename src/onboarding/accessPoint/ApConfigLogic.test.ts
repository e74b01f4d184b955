import { newDeviceServer, type Version } from '../../../simulator/devices/apNewcomer';
import { Device } from '../../../simulator/devices/device';
import { wallSwitch } from '../../../simulator/devices/switches';
import { userReducer } from '../../account/slices/user';
import { app } from '../../app/feature';
import { FlagGlobal } from '../../app/flags';
import type { DeviceRecord } from '../../app/records';
import { type Params, RequestClient } from '../../app/server/RequestClient';
import { appStore } from '../../app/store';
import { setI18nConfig } from '../../app/texts/translate';
import { device as devices } from '../../device/feature';
import { gateways } from '../../device/lan/feature';
import { setRoom } from '../../device/slices/room';
import { houseReducer } from '../../house/slices/house';
import { install } from '../../install';
import { changeNetwork } from '../../platform/network/fake';
import { inReach } from '../../platform/wifi/fake';
import type { RunControl } from '../common/useRun';
import { onboarding } from '../feature';
import { ApConfigLogic } from './ApConfigLogic';
import { joinAccessPoint } from './phone';
import { getInfoDeviceAP } from './settings';

install([
  app,
  devices,
  gateways,
  onboarding,
  { slices: { user: userReducer, house: houseReducer } },
]);
setI18nConfig('en');
const { dispatch, getState } = appStore;

const ROOT_ID = 'wallsw-0123456789AB';
const wifi = { wifiName: 'Nhà Lan', wifiPass: 'mật khẩu 31' };

let told: string[];
let retry: (() => unknown) | undefined;
let registered: Params[];
/** what the device has taken */
let taken: { ssid: string; topic: string } | undefined;
let accessPoint: string;
let logic: ApConfigLogic;

const run: RunControl = {
  restart: () => void told.push('search'),
  reach: (step) => void told.push(`step ${step}`),
  fail: (text, again) => {
    told.push(text);
    retry = again;
  },
  complete: (made = []) => void told.push(`complete ${made.length}`),
};

/** A new device on its access point, in which the phone is. The home network has the internet. */
async function meet(version: Version, reply?: object) {
  const device = new Device(wallSwitch, { id: ROOT_ID, channels: 1, publish: () => {} });
  const answer = newDeviceServer(device, version, (settings) => {
    taken = settings;
  });
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (url, init) => {
    const { pathname, searchParams } = new URL(String(url));
    const body = init?.body;
    const fields =
      typeof body === 'string'
        ? JSON.parse(body)
        : Object.fromEntries((body as FormData | undefined)?.entries?.() ?? searchParams);
    const said = answer(pathname.slice(1), fields);
    if (!said) throw new TypeError('Network request failed');
    return { ok: true, status: 200, text: async () => JSON.stringify(reply ?? said) } as Response;
  });
  accessPoint = version === 2 ? ROOT_ID : `${ROOT_ID}_V${version}`;
  inReach.set(accessPoint, '');
  await joinAccessPoint(accessPoint);
  changeNetwork({ isInternetReachable: false });
}
const comeHome = async () => {
  changeNetwork({ isInternetReachable: true, details: { ssid: 'Home' } });
  await new Promise((later) => setTimeout(later, 20));
};

beforeEach(() => {
  told = [];
  registered = [];
  taken = undefined;
  retry = undefined;
  jest.spyOn(RequestClient, 'getP').mockRejectedValue('no house');
  jest.spyOn(RequestClient, 'post').mockImplementation(async (url: string, fields: Params) => {
    if (url.endsWith('addDeviceRoot')) registered.push(fields);
    return { status: true, data: [{ id: 'new', root_id: fields.root_id }] } as never;
  });
  FlagGlobal.mqttServer = { server: 'broker.example', port: 1883, user: 'u', pass: 'p' };
  dispatch({ type: 'INIT_USER', dataUser: { id: 15, token_id: 't' } });
  dispatch({ type: 'SET_DATA_HOUSE', house: { id: 7, name: 'House', rooms: [] } });
  dispatch(setRoom([]));
  logic = new ApConfigLogic(run, {
    onAsk: () => void told.push('which network?'),
    onDone: () => void told.push('restored'),
  });
});
afterEach(() => logic.stop());

test.each<Version>([2, 3, 5, 6])(
  'a device of version %s takes its settings, and is registered once the phone is home again',
  async (version) => {
    await meet(version);
    const { rootId, networks } = await getInfoDeviceAP(accessPoint);
    expect([rootId, networks.length]).toEqual([ROOT_ID, 2]);
    await logic.doAPConfig(accessPoint, rootId, wifi);
    expect([taken?.ssid, registered]).toEqual([wifi.wifiName, []]);
    await comeHome();
    expect(registered).toMatchObject([{ root_id: ROOT_ID, topicsub: taken?.topic }]);
    expect(taken?.topic).toMatch(/^u\/15\/wallsw-0123456789AB\/\d+$/);
    expect(told.at(-1)).toBe('complete 1');
  },
);

test('a known device builds its old topics again, and is not registered', async () => {
  // More digits than a number holds.
  const topicsub = `u/9/${ROOT_ID}/17000000001234567891`;
  const known = { id: '1', root_id: ROOT_ID, root_type: 'wallsw', topicsub, topicpub: 'x' };
  dispatch(setRoom([{ id: 1, name: 'Hall', devices: [known as DeviceRecord] }]));
  await meet(6);
  const sent = jest.mocked(fetch);
  await logic.doAPConfig(accessPoint, ROOT_ID, wifi);
  const form = sent.mock.calls.at(-1)?.[1]?.body as FormData;
  expect(String(form.get('data'))).toMatch('{"uid":9,"timestamp":17000000001234567891,"ssid"');
  await comeHome();
  expect(registered).toEqual([]);
});

test.each<[string, () => void, saved: number]>([
  ['is saved all the same', () => {}, 1],
  [
    'is not put into another house',
    () => dispatch({ type: 'SET_DATA_HOUSE', house: { id: 8, name: 'Other', rooms: [] } }),
    0,
  ],
])('a device whose set-up the person leaves before he is home %s', async (_, change, saved) => {
  await meet(6);
  await logic.doAPConfig(accessPoint, ROOT_ID, wifi);
  logic.leave();
  change();
  await comeHome();
  expect(registered).toHaveLength(saved);
});

test('one that refuses its settings is not registered, and can be asked again', async () => {
  await meet(5, { result: 0 });
  await logic.doAPConfig(accessPoint, ROOT_ID, wifi);
  await comeHome();
  expect([told.at(-1), registered]).toEqual([expect.stringMatching('did not take'), []]);
  retry?.();
  expect(told.at(-1)).toBe('which network?');
});

test('without an answer the person decides whether it has taken them', async () => {
  await meet(5);
  jest.mocked(fetch).mockRejectedValue(new TypeError('Network request failed'));
  await logic.doAPConfig(accessPoint, ROOT_ID, wifi);
  await comeHome();
  expect([getState().apConfig.isShowButtonSave, registered]).toEqual([true, []]);
  logic.saveAtHome();
  await comeHome();
  expect(registered).toHaveLength(1);
});
