import { addFlashHost } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { slice } from '../app/slice';
import { appStore } from '../app/store';
import { remotesOf } from '../device/bleRemotes';
import type { Frame } from '../device/family';
import { familyOf, installFamilies } from '../device/family';
import { serversWord } from '../device/knowing';
import * as lan from '../device/lan/connection';
import { childRecord } from '../device/lan/testHouse';
import { getDeviceById } from '../device/lookup';
import * as sending from '../device/mqtt/send';
import { roomReducer, setRoom } from '../device/slices/room';
import { isErrorResponseDoorByCode } from '../entrances/errors';
import { handlerMacBle, handlerMacBleOffline, readAddress } from '../entrances/macBle';
import { GateRfReducer } from '../entrances/slices';
import { install } from '../install';
import { DoorCmd } from './commands';
import { doorFamily } from './families';
import { handlerResponseDoor } from './replies';
import { faultOf, usualTimings } from './settings/timings';
import { doorReducer } from './slices';

installFamilies([doorFamily]);
install([
  {
    slices: {
      user: slice({ id: 15, token_id: 't' }, {}),
      room: roomReducer,
      door: doorReducer,
      gateRf: GateRfReducer,
    },
  },
]);

const record = (more: object = {}) =>
  ({
    id: 'd',
    root_id: 'sdoor5-1',
    root_type: 'sdoor5',
    topicpub: 'd/ok',
    device_role: '1',
    ...more,
  }) as DeviceRecord;
const mesh = childRecord('A', 'vorndoor1', 7);

test.each<[string, string, string]>([
  ['open', DoorCmd.control(record(), 1), '{"sdr":1,"u":15,"src":1}'],
  ['lock, its state unknown', DoorCmd.lock(record()), '{"sdr":4,"u":15,"src":1}'],
  ['unlock', DoorCmd.lock(record({ lockStatus: 4 })), '{"sdr":5,"u":15,"src":1}'],
  [
    'to a percentage, kept for a scene',
    DoorCmd.storedOpenTo(record(), '60'),
    '{"sdr":20,"u":15,"pcn":60,"src":4}',
  ],
  [
    'open, behind a gateway',
    DoorCmd.control(mesh, 1),
    '{"gateway":19,"sdr":1,"device_addr":7,"u":15,"src":1}',
  ],
  [
    'safety lock, behind a gateway',
    DoorCmd.setSafetyLock(mesh, true),
    '{"gateway":16,"device_addr":7,"u":15,"relay_type":2}',
  ],
  [
    'emergency, behind a gateway',
    DoorCmd.setOpenEmergency(mesh, true),
    '{"gateway":18,"sdr":18,"device_addr":7,"u":15,"emergency":1}',
  ],
])('%s', (_, command, expected) => expect(command).toBe(expected));

test('a door behind a gateway is taken out of its network, any other is set up anew', () => {
  const told: string[] = [];
  jest.spyOn(lan, 'controlDeviceLan').mockImplementation((_, text) => told.push(text) > 0);
  jest.spyOn(sending, 'sendCommand').mockImplementation((_, text) => told.push(text) > 0);
  for (const door of [mesh, record()]) familyOf(door.root_type)?.removal?.reset?.(door);
  expect(told.map((text) => JSON.parse(text))).toEqual([
    expect.objectContaining({ gateway: 123, device_addr: 7 }),
    expect.objectContaining({ sdr: 150 }),
  ]);
  jest.restoreAllMocks();
});

test('a door is found over Bluetooth by the address that it reports, and by what the server keeps of it', () => {
  const address = { android: '66:55:44:33:22:11', ios: 'WQARIjNEVWY=' };
  expect(handlerMacBle('sdoor5', [0x11, 0x22, 0x33, 0x44, 0x55, 0x66])).toEqual(address);
  expect(handlerMacBleOffline('sdoor5', address.android)).toEqual(address);
  expect(handlerMacBle('gate2', 'AA:BB')).toMatchObject({ android: 'aa:bb' });
  expect(handlerMacBleOffline('sdoor5', 'damaged')).toBeUndefined();
});

describe('what a door reports', () => {
  const warned: string[] = [];
  addFlashHost({ show: ({ kind }) => void warned.push(kind) });
  const hear = (...frames: Frame[]) => {
    for (const frame of frames) {
      const device = getDeviceById('d') as DeviceRecord;
      handlerResponseDoor({ device, devices: [device], frame, road: 'mqtt', topic: 'd/ok' });
    }
    return getDeviceById('d') as DeviceRecord;
  };
  beforeEach(() => {
    jest.spyOn(RequestClient, 'post').mockRejectedValue('offline');
    warned.length = 0;
    appStore.dispatch(
      setRoom([{ id: 'r', devices: [record({ value: 'on', mac: 'AA:BB' })] }] as never),
    );
  });

  test.each<[string, Frame, Partial<DeviceRecord>]>([
    ['half open', { sdr: 9, pcn: 40, pcnslot: 255 }, { percent: 40, value: 'on' }],
    ['shut', { sdr: 9, pcn: 0, pcnslot: 255 }, { percent: 0, value: 'off' }],
    ['down, its slats open', { sdr: 9, pcn: 0, pcnslot: 30 }, { percent: 0, value: 'on' }],
    ['a bell that was locked', { sdr: 13, stt: 11 }, { bell: 13 }],
    ['a bell that was asked for', { sdr: 15, stt: 12 }, { bell: 12 }],
    ['locked', { sdr: 4 }, { lockStatus: 4 }],
    [
      'its network, beside the address of its Bluetooth part',
      { sdr: 100, ssid: 'Home', mac: [1, 2, 3, 4, 5, 6] },
      { ssid: 'Home', mac: 'AA:BB' },
    ],
  ])('%s', (_, frame, expected) => expect(hear(frame)).toMatchObject(expected));

  test('a remote is listed once, and a refusal lists none', () => {
    const learned = { sdr: 110, serial: 7, vlow: 0, result: 1 };
    const door = hear(learned, learned, { sdr: 110, result: 3 });
    expect(door.listRf).toHaveLength(1);
    expect(door.responseRf).toBe(3);
    expect(warned).toEqual(['danger']);
  });

  test('a remote with a low battery warns until it is removed', () => {
    const list = { sdr: 113, listSerial: [7, { serial: 8, vlow: 1 }] };
    expect(hear(list).isRfPinLow).toBe(true);
    expect(hear({ sdr: 112, serial: '8', result: 1 })).toMatchObject({ isRfPinLow: false });
  });

  test('remotes over Bluetooth are kept by their address, and a refusal is told where one is added', () => {
    const macs = () => remotesOf(getDeviceById('d') as DeviceRecord).map(({ mac }) => mac);
    hear({ sdr: 26, ls: [{ mac: '1,2' }] }, { sdr: 23, mac: '3,4', result: 1 });
    expect(macs()).toEqual(['1,2', '3,4']);
    hear({ sdr: 24, mac: '1:2', result: 1 }, { sdr: 23, mac: '5,6', result: 7 });
    expect(macs()).toEqual(['3,4']);
    expect(appStore.getState().door.errorAddRemoteDoor).toBe('door.errorMaximum');
    // A list or a removal does not end the wait for a new one.
    expect(getDeviceById('d')?.responseRemote).toBe(2);
  });
});

test.each([
  [{}, undefined],
  [{ tmin: 24 }, 'door.tminError'],
  [{ tmin: 25, tmax: 25 }, undefined],
  [{ tmax: 60 }, 'door.tminTmaxError'],
  [{ twait: 1999 }, 'door.twaitWarning'],
  [{ tcheck: 499 }, 'door.tcheckError'],
])('timings %o', (timings, fault) => expect(faultOf({ ...usualTimings, ...timings })).toBe(fault));

test.each([undefined, 0, 2, 6])('result %s is an error', (code) =>
  expect(isErrorResponseDoorByCode(code)).toBe(true),
);

test.each([
  ['{"turn":4}', 4],
  ['{"turn":1}', 5],
  ['on', undefined],
])('a door that the server keeps as %s has the lock %s', (value, lockStatus) => {
  const knows = familyOf('sdoor')?.knows ?? {};
  expect(serversWord('lockStatus', knows, record({ value }))).toBe(lockStatus);
});

test.each([
  ['sdoor', { sdoor_mac: { value: '66:55:44:33:22:11' } }],
  ['gate2', { meta: [{ meta_key: 'gate_mac', value: '66:55:44:33:22:11' }] }],
])('a %s is known over Bluetooth as soon as it is loaded', (root_type, more) => {
  const device = record({ root_type, ...more });
  readAddress(device);
  expect(device.macble?.android).toBe('66:55:44:33:22:11');
});
