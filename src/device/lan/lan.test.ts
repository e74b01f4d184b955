import { createSocket } from 'node:dgram';
import { defaultKeys, networkKeys } from '../../../simulator/ciphers';
import type { Device } from '../../../simulator/devices/device';
import type { SwitchState } from '../../../simulator/devices/switches';
import { Gateway } from '../../../simulator/gateways/gateway';
import { type Delivery, type Lan, sealed } from '../../../simulator/gateways/lan';
import { meshSwitch, newGateway } from '../../../simulator/gateways/models';
import { FlagGlobal } from '../../app/flags';
import type { DeviceRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { appStore } from '../../app/store';
import { features } from '../../features';
import { install } from '../../install';
import { broker } from '../../platform/mqtt/fake';
import { phoneAddress } from '../../platform/udp/fake';
import { LanCmd } from '../frames/LanCmd';
import { getDeviceById } from '../lookup';
import { setRoom } from '../slices/room';
import { controlDeviceLan } from './connection';
import { connectTcpByNetAppKey } from './lanMode';
import { disconnectTcpSuccess } from './slices';
import { scanGateway, TcpConfig, type TcpEvent } from './transport';

jest.mock('expo-crypto', () => ({
  getRandomValues: (bytes: Uint8Array) => require('node:crypto').webcrypto.getRandomValues(bytes),
}));

const { dispatch, getState } = appStore;

async function until(isTrue: () => unknown) {
  const end = Date.now() + 4000;
  while (!isTrue()) {
    if (Date.now() > end) throw new Error(`still waiting for ${isTrue}`);
    await new Promise((later) => setTimeout(later, 5));
  }
}

const networkOf = (name: string) => ({
  netkey: name.repeat(16),
  appkey: name.toLowerCase().repeat(16),
  device_addr: 1,
});
const topicOf = (name: string) => `u/15/house/7/gateway/${name}`;

/** The records of a gateway and of a switch with two channels behind it, at address 7. */
function recordsOf(name: string): DeviceRecord[] {
  const entry = (device_addr: number) => ({
    id: '1',
    meta_key: '',
    value: JSON.stringify({ ...networkOf(name), device_addr }),
  });
  const common = { topicsub: topicOf(name), device_role: '1', isNewBleCode: '1' };
  const channel = (index: number) => ({
    ...common,
    id: `${name}${index}`,
    root_id: `vornwsmesh-${name}`,
    root_type: 'vornwsmesh',
    type: 'switch',
    index_in_root: String(index),
    num_device: '2',
    topicpub: `u/15/house/7/vorn/${name}7/ok`,
    gateway_child_info: entry(7),
  });
  return [
    channel(1),
    channel(2),
    {
      ...common,
      id: name,
      root_id: `gatewayesp-${name}`,
      root_type: 'gatewayesp',
      index_in_root: '1',
      topicpub: `${topicOf(name)}/ok`,
      gateway_info: entry(1),
    },
  ] as DeviceRecord[];
}
const record = (id: string) => getDeviceById(id) as DeviceRecord;

let lan: Lan | undefined;
async function startGateway(name: string, delivery: Delivery = 'whole') {
  const gateway = new Gateway(newGateway, `gatewayesp-${name}`);
  lan = await gateway.enterLan({ address: phoneAddress, phone: phoneAddress, delivery, every: 50 });
  return gateway;
}

async function sendToPhone(...datagrams: Uint8Array[]) {
  const socket = createSocket('udp4');
  for (const bytes of datagrams)
    await new Promise((sent) => socket.send(bytes, 8888, phoneAddress, sent));
  socket.close();
}

beforeAll(() => install(features));
beforeEach(() => {
  broker.reset();
  dispatch({ type: 'INIT_USER', dataUser: { id: 15, token_id: 't' } });
  dispatch({ type: 'SET_DATA_HOUSE', house: { id: 7, name: 'House', rooms: [] } });
  dispatch(setRoom([]));
  FlagGlobal.mqttServer = { server: 'broker.example', port: 1883, user: 'u', pass: 'p' };
  jest.spyOn(RequestClient, 'post').mockRejectedValue('no internet');
});
afterEach(async () => {
  dispatch(disconnectTcpSuccess());
  await lan?.leave();
  lan = undefined;
});

/** Finds the gateway that waits and sets it up; gives the events of the connection. */
function setUp(client: TcpConfig) {
  const events: TcpEvent[] = [];
  scanGateway((frame, from) => {
    if (!frame || !from) return;
    client.init(null, from.address, (event) => events.push(event));
    client.start();
  });
  return events;
}

test.each<Delivery>(['whole', 'joined', 'split'])(
  'sets up a new gateway whose messages arrive %s, among strange datagrams and without internet',
  async (delivery) => {
    dispatch(setRoom([{ id: 1, name: 'Hall', devices: recordsOf('A') }]));
    const client = new TcpConfig();
    const events = setUp(client);
    await sendToPhone(
      new Uint8Array([1, 2, 3]),
      sealed({ gateway: 4 }, defaultKeys),
      sealed({ gateway: 99, brand: 'sovelan' }, defaultKeys),
    );
    const gateway = await startGateway('B', delivery);
    await until(() => events.length > 0);
    expect(events).toEqual(['KEY_CALLBACK_SUCCESS_SEND_MQTT_SERVER']);
    // The highest address in the house is 7.
    expect(gateway.network).toEqual({
      netkey: client.netkey,
      appkey: client.appkey,
      device_addr: expect.any(Number),
    });
    expect(client.addr).toBeGreaterThan(7);
    expect(gateway.server).toMatchObject({ server: 'broker.example', port: 1883 });
    expect(client.topicSub).toBe(topicOf('gatewayesp-B'));
    expect(client.topicPub).toBe(gateway.server?.pub);
    client.stop();
  },
);

test('a gateway that refuses its keys is told nothing of the broker', async () => {
  const client = new TcpConfig();
  const events = setUp(client);
  const gateway = await startGateway('B');
  gateway.keysResult = 0;
  await until(() => events.length > 0);
  expect(events).toEqual(['KEY_CALLBACK_ERROR_SEND_MQTT_SERVER']);
  expect(gateway.server).toBeUndefined();
  client.stop();
});

/** A house with two gateways whose devices have the same addresses. The phone reaches the first one. */
async function enterLanMode(delivery: Delivery) {
  dispatch(
    setRoom([
      { id: 1, name: 'Hall', devices: recordsOf('A') },
      { id: 2, name: 'Attic', devices: recordsOf('B') },
    ]),
  );
  const socket = await broker.connect({ onMessage: () => {}, onClose: () => {} } as never);
  dispatch({ type: 'CONNECT_COMPLETE', socket });
  dispatch(connectTcpByNetAppKey());
  await new Promise((later) => setTimeout(later, 20));
  await sendToPhone(
    sealed({ gateway: 5, brand: 'sovelan' }, networkKeys('B'.repeat(16), 'b'.repeat(16))),
  );
  const gateway = await startGateway('A', delivery);
  gateway.setUp(networkOf('A'), topicOf('A'));
  const lights: Device<SwitchState> = gateway.add(meshSwitch, 'vornwsmesh-A', 2, 7);
  lights.state.channels.forEach((channel, index) => {
    channel.isOn = index === 1;
  });
  await until(() => getState().tcp.socket);
  return { lights, socket };
}

test.each<Delivery>(['whole', 'joined', 'split'])(
  'talks to the devices of the gateway in the same network (messages arrive %s)',
  async (delivery) => {
    const { lights, socket } = await enterLanMode(delivery);
    expect(socket.isConnected()).toBe(false);
    await until(() => record('A2').value === 'on');
    expect(record('A1')).toMatchObject({ value: 'off', status: 1 });
    expect(record('B2').value).toBeUndefined();

    const published = broker.published.length;
    expect(controlDeviceLan(record('A1'), LanCmd.cmdControl(record('A1'), 0, 1))).toBe(true);
    await until(() => record('A1').value === 'on');
    expect(lights.state.channels[0]?.isOn).toBe(true);
    // The other gateway's switch has the same address.
    expect(controlDeviceLan(record('B1'), LanCmd.cmdControl(record('B1'), 0, 2))).toBe(false);
    await new Promise((later) => setTimeout(later, 100));
    expect(lights.state.channels[0]?.isOn).toBe(true);
    expect(record('B1').value).toBeUndefined();
    expect(broker.published).toHaveLength(published);
  },
);

test.each<[string, () => void]>([
  ['the person leaves it', () => dispatch(disconnectTcpSuccess())],
  ['the gateway hangs up', () => lan?.hangUp()],
  [
    'he signs out, after the store has forgotten the connection',
    () => {
      dispatch({ type: 'RESET_HOUSE' });
      for (const { onSignOut } of features) if (onSignOut) onSignOut(null);
    },
  ],
  ['another house is chosen', () => dispatch({ type: 'SET_DATA_HOUSE', house: { id: 8 } })],
])('LAN mode ends when %s', async (_, end) => {
  await enterLanMode('whole');
  const client = getState().tcp.socket;
  end();
  await until(() => !getState().tcp.socket && !client?.client);
  expect(getState().tcp).toMatchObject({ socket: null, netkey: null, udpScan: null });
});
