import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { createContext, runInContext, Script } from 'node:vm';
import WebSocket from 'ws';

export type Os = 'android' | 'ios';

/** What stays on a phone when the app ends. */
export interface Kept {
  /** files, and the synchronous store */
  disk: Record<string, string>;
  /** the credential storage */
  keys: Record<string, string>;
}

interface Navigation {
  getParent(): Navigation | undefined;
  getState(): { routeNames: string[]; routes: { name: string; key?: string; params?: object }[] };
  reset(state: { index: number; routes: object[] }): void;
}

/** What a person can see and do, and what the app knows (natives.js). */
interface Hands {
  start(): void;
  words(): string[];
  commits(): number;
  hasRoomBelow(): boolean;
  tap(words: string): void;
  write(hint: string, text: string): void;
  pressAll(pressed: Set<string>): string[];
  open(url: string): void;
  navigation(): Navigation;
  state(): Record<string, Record<string, unknown>>;
}

interface PhoneOptions {
  os: Os;
  bundle: Script;
  /** names of the native modules that the build links */
  modules: Set<string>;
  kept: Kept;
  /** Errors that nobody has caught, and crashes, are told here. */
  onFailure: (text: string) => void;
  /** what comes of the text that a server answers */
  onAnswer?: (url: string, text: string) => string;
}

/** ms for an answer, also on a busy machine */
const PATIENCE = 60_000;

const natives = new Script(readFileSync(join(import.meta.dirname, 'natives.js'), 'utf8'), {
  filename: 'natives.js',
});

/** A phone whose engine runs the app's bundle; all that is native is played. */
export class Phone {
  readonly hands: Hands;
  private timers = new Map<number, NodeJS.Timeout>();
  private sockets = new Set<WebSocket>();
  private isOn = true;
  /** requests whose answers have not come yet */
  awaited = 0;

  constructor({ os, bundle, modules, kept, onFailure, onAnswer }: PhoneOptions) {
    const failed = (text: string) => this.isOn && onFailure(text);
    /** Calls into the engine, as long as it runs. */
    const call = (act: (...given: never[]) => void, ...given: unknown[]) => {
      if (!this.isOn) return;
      try {
        act(...(given as never[]));
      } catch (error) {
        failed(String((error as Error)?.stack ?? error));
      }
    };

    let lastTimer = 0;
    const begin =
      (isRepeated: boolean) =>
      (act: () => void, ms = 0, ...given: unknown[]) => {
        const id = ++lastTimer;
        const ring = () => {
          if (!isRepeated) this.timers.delete(id);
          call(act, ...given);
        };
        this.timers.set(id, isRepeated ? setInterval(ring, ms) : setTimeout(ring, ms));
        return id;
      };
    const end = (id: number) => {
      clearTimeout(this.timers.get(id));
      this.timers.delete(id);
    };

    const context = createContext({
      host: {
        ...kept,
        ...{ os, modules, failed },
        print: (level: number, text: string) => {
          if (process.env.LOUD) console.log(`[${level}] ${text}`);
        },
        timers: {
          setTimeout: begin(false),
          setInterval: begin(true),
          clearTimeout: end,
          clearInterval: end,
        },
        atob,
        btoa,
        toBytes: (text: string) => Buffer.from(text),
        request: async (url: string, method: string, headers: string, body?: Uint8Array) => {
          this.awaited++;
          const [answer, told] = await fetch(url, {
            method,
            headers: JSON.parse(headers),
            body: body && Buffer.from(body),
          })
            .then(async (reply) => [reply, Buffer.from(await reply.arrayBuffer())] as const)
            .finally(() => this.awaited--);
          const bytes = onAnswer ? Buffer.from(onAnswer(url, told.toString())) : told;
          return {
            status: answer.status,
            statusText: answer.statusText,
            url: answer.url,
            headers: JSON.stringify([...answer.headers]),
            bytes,
            text: bytes.toString(),
          };
        },
        openSocket: (
          url: string,
          protocols: string[],
          on: Record<'open' | 'message' | 'close' | 'fail', (...news: never[]) => void>,
        ) => {
          const socket = new WebSocket(url, [...protocols]);
          this.sockets.add(socket);
          socket.on('open', () => call(on.open, socket.protocol));
          socket.on('message', (data: Buffer, isBinary) =>
            call(on.message, data.toString(isBinary ? 'base64' : 'utf8'), isBinary),
          );
          socket.on('close', (code, reason) => call(on.close, code, String(reason)));
          socket.on('error', ({ message }) => call(on.fail, message));
          return {
            send: (text: string) => socket.send(text),
            sendBinary: (base64: string) => socket.send(Buffer.from(base64, 'base64')),
            close: () => socket.close(),
          };
        },
      },
    });
    natives.runInContext(context);
    runInContext('delete globalThis.host; delete globalThis.console;', context);
    bundle.runInContext(context);
    this.hands = context.phone;
    call(() => this.hands.start());
  }

  /** Waits for something, and tells whether it came. */
  async until(isSo: () => boolean, patience = PATIENCE) {
    const last = Date.now() + patience;
    while (!isSo() && Date.now() < last) await new Promise((ready) => setTimeout(ready, 5));
    return isSo();
  }

  /** Waits until the screen says these words. */
  async see(words: string) {
    if (await this.until(() => this.hands.words().includes(words))) return;
    throw new Error(`"${words}" does not show, but: ${this.hands.words().join(' | ')}`);
  }

  async tap(words: string) {
    await this.see(words);
    this.hands.tap(words);
  }

  /** The system ends the app. */
  end() {
    this.isOn = false;
    for (const timer of this.timers.values()) clearTimeout(timer);
    for (const socket of this.sockets) socket.terminate();
  }
}
