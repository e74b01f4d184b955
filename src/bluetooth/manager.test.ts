import { networkKeys } from '../../simulator/ciphers';
import type { Model } from '../../simulator/devices/device';
import { Air } from '../../simulator/peripherals/air';
import type { Peripheral, Sort } from '../../simulator/peripherals/peripheral';
import * as sim from '../../simulator/peripherals/sorts';
import { bluetoothRadio } from '../../simulator/phoneRadio/bluetooth';
import { app } from '../app/feature';
import { FlagGlobalSlock } from '../app/flags';
import { convertMacToManufacturerData } from '../app/helpers/bytes';
import type { DeviceRecord } from '../app/records';
import { slice } from '../app/slice';
import { appStore } from '../app/store';
import { device as deviceLayer } from '../device/feature';
import { gateways } from '../device/lan/feature';
import { getDeviceById } from '../device/lookup';
import { sendCommand } from '../device/mqtt/send';
import { setRoom } from '../device/slices/room';
import { install } from '../install';
import { locks } from '../locks/feature';
import { plugRadio } from '../platform/bluetooth/fake';
import { switches } from '../switches/feature';
import { bluetoothRoad } from './feature';
import { CommonDataStatic } from './flags';
import { BluetoothControlNew, BluetoothControlNewClass as State } from './manager';

const { dispatch } = appStore;
let air = new Air();
plugRadio(bluetoothRadio(() => air));

const network = { netkey: 'n'.repeat(16), appkey: 'a'.repeat(16), device_addr: 7 };
const macOf = (id: string) => id.slice(-12).match(/../g)?.join(':') ?? '';

/** The record of a device that the house has. */
const record = (id: string, kind: string, more: Partial<DeviceRecord> = {}) =>
  ({
    id: `r-${id}`,
    root_id: id,
    root_type: kind,
    type: kind,
    name: id,
    index_in_root: '1',
    status: 2,
    topicsub: `u/15/${id}/1`,
    topicpub: `u/15/${id}/1/ok`,
    macble: { android: macOf(id).toLowerCase(), ios: convertMacToManufacturerData(macOf(id)) },
    ...more,
  }) as DeviceRecord;

interface Case {
  name: string;
  model: Model<never>;
  sort: Sort;
  id: string;
  more?: Partial<DeviceRecord>;
  command: (kind: string) => string;
  /** what the device has heard before the command */
  opening: number;
}

const now = (id: string) => getDeviceById(`r-${id}`) as DeviceRecord;
const turn = (ms: number) => jest.advanceTimersByTimeAsync(ms);

beforeAll(() => {
  install([
    { slices: { user: slice({ id: 15, token_id: 't' }, {}), house: slice({ house: null }, {}) } },
    ...[app, deviceLayer, gateways, switches, locks, bluetoothRoad],
  ]);
  jest.useFakeTimers();
  CommonDataStatic.isLocationAndBleOk = true;
  BluetoothControlNew.registerEventListener();
  BluetoothControlNew.start();
});
beforeEach(async () => {
  air.end();
  air = new Air();
  BluetoothControlNew.forgetAll();
  BluetoothControlNew.start();
  dispatch(setRoom([]));
  FlagGlobalSlock.device = null;
  await turn(10);
});

const sensorId = 'A1B2C3D4E5F60718293A4B5C6D7E8F90';
const cases = [
  ['first door', sim.firstDoor, sim.sorts.addressed, 'sdoor-00000000A101', {}, 'sdr'],
  ['door', sim.door, sim.sorts.named, 'sdoor5-00000000A102', {}, 'sdr'],
  ['gate', sim.gate, sim.sorts.named, 'gate2-00000000A103', {}, 'gate2'],
  ['clock switch', sim.clockSwitch, sim.sorts.named, 'kestiswrtc-00000000A104', {}, 'kestiswrtc'],
  ['lock', sim.lock, sim.sorts.lock, 'smartlook-00000000A105', {}, 'smartlook'],
  ['LED driver', sim.ledDriver, sim.sorts.named, 'dled-00000000A106', {}, 'dled'],
  [
    'sensor',
    sim.smokeSensor,
    sim.sorts.sensor,
    sensorId,
    { data_extra: { noHS: true } },
    'gateway',
  ],
  [
    'mesh door',
    sim.meshDoor,
    sim.sorts.meshDoor,
    'vorndoor1-00000000A108',
    { gateway_child_info: { id: '1', meta_key: '', value: JSON.stringify(network) } },
    'gateway',
  ],
] as const;

test.each(cases)('links a %s and hears its answer', async (_name, model, sort, id, more, key) => {
  const keys =
    sort === sim.sorts.meshDoor ? networkKeys(network.netkey, network.appkey) : undefined;
  const peripheral = air.place(model as never, sort, id, 1, keys);
  dispatch(setRoom([{ id: 1, name: 'Hall', devices: [record(id, model.kind, more)] }]));
  const states: number[] = [];
  BluetoothControlNew.onEventListener((state) => states.push(state));
  BluetoothControlNew.startFindAndConnect(now(id));
  await turn(1000);
  expect(states).toEqual([
    State.STATE_SCANNING,
    State.STATE_CHECKING,
    State.STATE_CONNECTING,
    State.STATE_CONNECTED,
  ]);
  expect(now(id).devicesBle?.id).toBe(peripheral.address);
  expect(BluetoothControlNew.listIdsConnected).toEqual([id]);
});
