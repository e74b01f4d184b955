import { setAlertHost } from '../../app/alert';
import type { DeviceRecord } from '../../app/records';
import { type Params, RequestClient } from '../../app/server/RequestClient';
import { appStore } from '../../app/store';
import * as questions from '../../device/ask';
import { createIdForHsRfChild } from '../../device/radio/serials';
import { setRoom } from '../../device/slices/room';
import { features } from '../../features';
import { install } from '../../install';
import { addToHub } from './addToHub';

const hub = { id: 'hub', root_id: 'hsrf-1', root_type: 'hsrf', name: 'Hub' } as DeviceRecord;
const child = { id: '42', type: 5, type_name: 'Door bell' };
const bell = { id: 'bell', root_id: createIdForHsRfChild(42), name: 'Garden bell' } as DeviceRecord;
let asked: [request: string, name?: unknown][];
let hears: boolean;

beforeAll(() => install(features));
beforeEach(() => {
  asked = [];
  // The person gives up.
  setAlertHost(({ buttons }) => buttons[0]?.onPress?.());
  jest.spyOn(questions, 'askDevice').mockImplementation(async () => ({ result: hears ? 1 : 0 }));
  jest.spyOn(RequestClient, 'post').mockImplementation(async (url: string, fields: Params) => {
    asked.push([url.split('/').pop() ?? '', fields.name]);
    return { status: true, data: [{ ...bell, name: '42' }] } as never;
  });
});

test.each([
  ['new', 'takes', [], true, [{ name: 'Door bell' }], ['addDeviceRoot']],
  ['new', 'does not take', [], false, null, ['addDeviceRoot', 'deleteDeviceRoot']],
  ['known', 'takes', [bell], true, [], ['addDeviceRoot']],
  ['known', 'does not take', [bell], false, null, ['addDeviceRoot']],
])('a %s door bell that a hub %s', async (_, __, devices, isHeard, records, requests) => {
  appStore.dispatch(setRoom([{ id: 1, name: 'Hall', devices: [hub, ...devices] }]));
  hears = isHeard;
  const added = await addToHub(hub, child);
  if (records) expect(added).toMatchObject(records);
  else expect(added).toBeNull();
  expect(asked.map(([request]) => request)).toEqual(requests);
  expect(asked[0]?.[1]).toBe(devices.length > 0 ? 'Garden bell' : '42');
});
