import { EventEmitter } from 'node:events';
import type { IClientOptions } from 'mqtt';
import { connectWith } from './client';

/** A client of the package, and how the broker responds to it. */
class Client extends EventEmitter {
  connected = false;
  disconnecting = false;
  sendPing = () => this.emit('packetsend');
  constructor({ connectTimeout }: IClientOptions, reply: 'connect' | 'close' | 'nothing') {
    super();
    this.connected = reply === 'connect';
    const isSilent = reply === 'nothing';
    setTimeout(() => this.emit(isSilent ? 'close' : reply), isSilent ? connectTimeout : 0);
  }
  end() {
    if (this.disconnecting) return;
    this.disconnecting = true;
    queueMicrotask(() => this.emit('close'));
  }
}

const onClose = jest.fn();
/** Connects to a broker that responds to the first attempts in these ways. */
function connect(...replies: ConstructorParameters<typeof Client>[1][]) {
  const open = (_address: string, options: IClientOptions) =>
    new Client(options, replies.shift() ?? 'connect');
  const [address, clientId, user, password] = ['ws://a.example', 'phone', 'u', 'p'];
  const options = { address, clientId, user, password, onMessage() {}, onClose };
  return connectWith(open as never, options);
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('connects within 5 s although the first attempt was lost, but leaves it to the caller to repeat a refused one', async () => {
  const connecting = connect('nothing');
  await jest.advanceTimersByTimeAsync(5000);
  const connection = await connecting;
  void connection.check();
  expect(connection.isConnected()).toBe(true);

  const refused = expect(connect('close', 'connect')).rejects.toThrow();
  await jest.advanceTimersByTimeAsync(5000);
  await refused;
});

test('knows after a night that the broker has closed the connection', async () => {
  const connecting = connect();
  await jest.advanceTimersByTimeAsync(10);
  const connection = await connecting;
  // The phone's timers have stopped in the meantime.
  jest.setSystemTime(Date.now() + 8 * 3_600_000);
  const checking = connection.check();
  expect(connection.isConnected()).toBe(false);
  expect(await checking).toBe(false);
  await jest.advanceTimersByTimeAsync(0);
  expect(onClose).toHaveBeenCalledWith(false);
});
