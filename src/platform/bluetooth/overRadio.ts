import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js';
import type { Bluetooth, BluetoothEvents } from './types';

/** What the app asks of a radio that is played, by the name of the step. Bytes are written as hex. */
export type Step = Exclude<keyof Bluetooth, 'on'>;
export interface BluetoothCall {
  call: number;
  step: Step;
  with: unknown[];
}
/** Answers to calls, and what happens by itself. */
export type BluetoothNews =
  | { is: 'done'; call: number; result?: unknown }
  | { is: 'failed'; call: number; error: string }
  | ({ is: 'value'; bytes: string } & Omit<BluetoothEvents['value'], 'bytes'>)
  | {
      [E in Exclude<keyof BluetoothEvents, 'value'>]: { is: E; event: BluetoothEvents[E] };
    }[Exclude<keyof BluetoothEvents, 'value'>];

interface Channel {
  send(message: BluetoothCall): void;
}
type Open = (on: { event(news: BluetoothNews): void; close(error?: string): void }) => Channel;

type Listener = (event: never) => void;

/** A central whose radio is at the other end of a channel, which is opened when it is first needed. */
export function bluetoothOver(open: Open): Bluetooth {
  const waiting = new Map<number, { done(result: unknown): void; failed(error: string): void }>();
  const listeners = new Map<keyof BluetoothEvents, Set<Listener>>();
  let channel: Channel | undefined;
  let lastCall = 0;

  const tell = (event: keyof BluetoothEvents, value: unknown) => {
    for (const listener of [...(listeners.get(event) ?? [])]) listener(value as never);
  };

  function hear(news: BluetoothNews) {
    if (news.is === 'value') return tell('value', { ...news, bytes: hexToBytes(news.bytes) });
    if (!('call' in news)) return tell(news.is, news.event);
    const call = waiting.get(news.call);
    waiting.delete(news.call);
    if (news.is === 'done') call?.done(news.result);
    else call?.failed(news.error);
  }

  function end(error = 'Bluetooth is gone') {
    channel = undefined;
    const left = [...waiting.values()];
    waiting.clear();
    for (const call of left) call.failed(error);
    tell('state', false);
  }

  const ask = (step: Step, ...given: unknown[]) =>
    new Promise<unknown>((done, failed) => {
      lastCall += 1;
      waiting.set(lastCall, { done, failed });
      channel ??= open({ event: hear, close: end });
      channel.send({ call: lastCall, step, with: given });
    });
  const act = async (step: Step, ...given: unknown[]) => void (await ask(step, ...given));

  return {
    start: () => act('start'),
    scan: (seconds) => act('scan', seconds),
    stopScan: () => act('stopScan'),
    connect: (id) => act('connect', id),
    disconnect: (id) => act('disconnect', id),
    retrieveServices: (id) => act('retrieveServices', id),
    startNotification: (...at) => act('startNotification', ...at),
    write: (id, service, characteristic, bytes) =>
      act('write', id, service, characteristic, bytesToHex(bytes)),
    writeWithoutResponse: (id, service, characteristic, bytes) =>
      act('writeWithoutResponse', id, service, characteristic, bytesToHex(bytes)),
    requestMTU: (id, size) => act('requestMTU', id, size),
    isConnected: async (id) => (await ask('isConnected', id)) === true,
    on(event, listener) {
      const known = listeners.get(event) ?? new Set();
      listeners.set(event, known.add(listener as Listener));
      return () => void known.delete(listener as Listener);
    },
  };
}
