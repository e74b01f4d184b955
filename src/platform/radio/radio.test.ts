import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { WebSocket, WebSocketServer } from 'ws';
import { defaultKeys } from '../../../simulator/ciphers';
import { Gateway } from '../../../simulator/gateways/gateway';
import { type Lan, sealed } from '../../../simulator/gateways/lan';
import { newGateway } from '../../../simulator/gateways/models';
import { phoneRadio } from '../../../simulator/phoneRadio';
import type { Mdns, MdnsService } from '../mdns/types';
import type { Tcp } from '../tcp/types';
import { phoneAddress } from '../udp/fake';
import type { Udp } from '../udp/types';

/** A gateway that waits for its setup answers with its id. */
const WHO_ARE_YOU = 1;

// The browser's side of the phone's radios, against the simulator's.
jest.mock('../radio', () => jest.requireActual('./index.web'), { virtual: true });
jest.mock('../buildSettings', () => jest.requireActual('../buildSettings/index.web'));
const browser = <T>(service: string): T => jest.requireActual(`../${service}/index.web`)[service];

let server: Server;
let sockets: WebSocketServer;
let lan: Lan;
let udp: Udp;
let tcp: Tcp;
let mdns: Mdns;

beforeAll(async () => {
  server = createServer();
  sockets = new WebSocketServer({ server });
  const announced = [{ type: 'sovelan', name: 'wallsw-1', address: '192.168.1.9' }];
  sockets.on('connection', phoneRadio({ address: phoneAddress, announced: () => announced }));
  await new Promise<void>((ready) => server.listen(0, phoneAddress, ready));
  const { port } = server.address() as AddressInfo;
  const radioAddress = `ws://${phoneAddress}:${port}/radio`;
  Object.assign(globalThis, { WebSocket, appSettings: { radioAddress } });
  udp = browser('udp');
  tcp = browser('tcp');
  mdns = browser('mdns');
  const gateway = new Gateway(newGateway, 'gatewayesp-A');
  lan = await gateway.enterLan({ address: phoneAddress, phone: phoneAddress, every: 20 });
});
afterAll(async () => {
  await lan.leave();
  for (const link of sockets.clients) link.terminate();
  await new Promise((done) => server.close(done));
});

test('hears datagrams on every page that listens, until each has closed', async () => {
  const heard = new Set<string>();
  const listen = (page: string) => udp.bind(8888, { datagram: () => void heard.add(page) });
  const pages = [listen('first'), listen('second')];
  const whoHears = async () => {
    heard.clear();
    await new Promise((later) => setTimeout(later, 150));
    return [...heard];
  };
  expect(await whoHears()).toEqual(['first', 'second']);
  pages[0]?.close();
  expect(await whoHears()).toEqual(['second']);
  pages[1]?.close();
  expect(await whoHears()).toEqual([]);
});

test('connects, writes, reads and reports the end once', async () => {
  const events: string[] = [];
  const done = new Promise<void>((ended) => {
    const connection = tcp.connect(
      { host: phoneAddress, port: 8889 },
      {
        open: () => {
          events.push('open');
          connection.write(sealed({ gateway: WHO_ARE_YOU }, defaultKeys));
        },
        data: () => {
          events.push('data');
          // The gateway loses its power.
          lan.hangUp();
        },
        error: () => events.push('error'),
        close: () => {
          events.push('close');
          connection.destroy();
          setTimeout(ended, 20);
        },
      },
    );
  });
  await done;
  expect(events).toEqual(['open', 'data', 'close']);
});

test('a connection that nobody takes fails and ends', async () => {
  const events: string[] = [];
  const note = (event: string) => () => void events.push(event);
  await new Promise<void>((ended) => {
    tcp.connect(
      { host: phoneAddress, port: 9 },
      { open: note('open'), data: note('data'), error: note('error'), close: ended },
    );
  });
  expect(events).toEqual(['error']);
});

test('finds the devices that announce themselves', async () => {
  const service = await new Promise<MdnsService>((found) => {
    const stop = mdns.browse({ type: 'sovelan', protocol: 'tcp' }, (each) => {
      stop();
      found(each);
    });
  });
  expect(service).toEqual({
    name: 'wallsw-1',
    fullName: 'wallsw-1._sovelan._tcp.local.',
    addresses: ['192.168.1.9'],
  });
});
