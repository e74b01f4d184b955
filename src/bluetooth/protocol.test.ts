import { defaultKeys, keysOfId, seal } from '../../simulator/ciphers';
import type { DeviceRecord } from '../app/records';
import { getRootType } from '../device/frameKey';
import { discoverNewDevice } from './newDevices';
import { openControl } from './openings';
import { defaultKey, FrameReader, meshPipe, noKey, ownKey } from './protocol';

const kind = (root_type: string, more: object = {}) => ({ root_type, ...more }) as DeviceRecord;

test.each<[string, DeviceRecord, boolean, boolean, string]>([
  ['a partner’s gate', kind('gatekelta'), false, false, 'gate'],
  ['a mesh door', kind('vorndoor1'), false, false, 'gateway'],
  ['a door', kind('sdoor5'), false, false, 'sdr'],
  ['a sensor behind a gateway', kind('vornsms2'), false, false, 'vornsms2'],
  ['a sensor without one', kind('vornsms2'), false, true, 'gateway'],
  ['a gateway switch', kind('vornwsw', { type: 'switch' }), false, false, 'vornwsw'],
  ['the same, translated', kind('vornwsw', { type: 'switch' }), true, false, 'wallsw'],
  ['a remote', kind('irchild2'), false, false, 'irwifi2'],
  [
    'a fan’s remote',
    kind('irchild2', { irchild_root_id: { value: 'fanoemdc-01' } }),
    false,
    false,
    'fanoemdc',
  ],
])('the code of %s stands under its key', (_name, device, lanAsWifi, sensorAsGateway, key) => {
  expect(getRootType(device, lanAsWifi, sensorAsGateway)).toBe(key);
});

const id = 'sdoor5-00000000A102';
const frame = { sdr: 105, ssid: 'Nhà của Lan', ps: [1, 2, 3] };
const sealed = seal(JSON.stringify(frame), keysOfId(id));
const inPieces = (bytes: Uint8Array, length: number) =>
  Array.from({ length: Math.ceil(bytes.length / length) }, (_, at) =>
    bytes.subarray(at * length, (at + 1) * length),
  );

test.each<[string, Uint8Array[], number]>([
  ['whole', [sealed], 1],
  ['in short pieces', inPieces(sealed, 20), 1],
  ['in pieces as long as a block', inPieces(sealed, 16), 1],
  ['after the rest of a lost one', [sealed.subarray(30), ...inPieces(sealed, 20)], 1],
  ['twice', [sealed, ...inPieces(sealed, 20)], 2],
  ['without its end', [sealed.subarray(0, 48)], 0],
  ['sealed with another key', [seal(JSON.stringify(frame), defaultKeys)], 0],
  ['in plain words', [Buffer.from(JSON.stringify(frame))], 0],
  ['empty', [seal('{}', keysOfId(id))], 0],
])('reads a frame that comes %s', (_name, pieces, times) => {
  const reader = new FrameReader(ownKey(id).open);
  const read = pieces.map((piece) => reader.take(piece)).filter((one) => one !== undefined);
  expect(read).toEqual(Array(times).fill(frame));
});

const seen = (localName: string) => ({
  id: '1',
  advertising: {
    localName,
    isConnectable: true,
    serviceData: { '1827': { bytes: [0xa1, 0xb2, 0, 0] } },
  },
});

test.each([
  ['svx_sw_vornwsw_1', noKey],
  ['svx_SW_vornwsw_1', defaultKey],
])('a wall module named %s is greeted under the key that it knows', (name, cipher) => {
  const network = JSON.stringify({ netkey: 'n'.repeat(16), appkey: 'a'.repeat(16) });
  const module = kind('vornwsw', { gateway_child_info: { id: '1', meta_key: '', value: network } });
  const { first } = openControl(seen(name), module);
  expect(first).toEqual({ text: '{"gateway":2224}', pipe: meshPipe, cipher });
});

test.each<[string, object | undefined]>([
  [
    'svx_SDOOR_PRE_1',
    { name: 'Mesh_vorndoor1', root_type: 'vorndoor1', root_extra: 'lan_switch_premium' },
  ],
  ['svx_1L_3', { name: 'Mesh_vornwsw', root_type: 'vornwsl', num_device: 3 }],
  ['svx_vornths_1', { root_type: 'vornths' }],
  ['Headphones', undefined],
])('a mesh device named %s can join as what its name says', (name, device) => {
  const found = discoverNewDevice(seen(name));
  if (device) expect(found).toMatchObject(device);
  else expect(found).toBeUndefined();
});

test.each([
  ['wallsw3-0123456789AB', 'wallsw3'],
  ['Sovelan', undefined],
  ['smartlook-0123456789AB@', 'smartlook'],
  ['smartlook-0123456789AB', undefined],
  ['gatezov-0123456789AB', undefined],
  ['vornwsw-0123456789AB', undefined],
])('a device named %s can be set up as %s', (name, found) => {
  expect(discoverNewDevice(seen(name))?.root_type).toBe(found);
});
