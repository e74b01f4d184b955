import { now } from '../engine/clock';

/** ms after which TCP repeats a packet that was not confirmed */
const REPEATS = [200, 600, 1400, 3000, 6200, 12_600, 25_400, 51_000, 102_200];
/** The last repetition if the app has closed the connection meanwhile. Nothing can stop the earlier ones. */
export const LAST_REPEAT = 51_000;
/** ms after the first attempt at which phones try to open a connection again */
export const ATTEMPTS = [0, 1000, 3000, 7000, 15_000];

/** The way between the phone and a network. While it's interrupted, nothing passes, but connections seem to stay open. */
export class Link {
  private interruptions = 0;
  private interruptedAt = 0;
  private pipes = new Set<Pipe>();
  private delays: number[] = [];
  /** `latency`: ms for each direction */
  constructor(private latency: number) {}
  get isUp() {
    return this.interruptions === 0;
  }
  /** ms since the current outage began; 0 if there is none */
  get outageTime() {
    return this.isUp ? 0 : now() - this.interruptedAt;
  }
  /** ms */
  get travelTime() {
    // Several reasons at the same time don't add up.
    return this.latency + Math.max(0, ...this.delays);
  }
  /** Everything takes longer, by this time in ms for each direction. Returns a function that ends this. */
  slowDown(time: number) {
    this.delays.push(time);
    return () => void this.delays.splice(this.delays.indexOf(time), 1);
  }
  /** Returns a function that ends the interruption. */
  interrupt() {
    if (this.isUp) this.interruptedAt = now();
    this.interruptions++;
    return () => {
      if (--this.interruptions === 0) for (const pipe of this.pipes) pipe.resume();
    };
  }
  /** Creates one direction of a connection. */
  open() {
    const pipe = new Pipe(this);
    this.pipes.add(pipe);
    return pipe;
  }
  close(pipe: Pipe) {
    this.pipes.delete(pipe);
  }
}

interface Packet {
  deliver: () => void;
  writtenAt: number;
  arrivesAt: number;
}

/** One direction of a connection. Packets arrive in order; those written during an outage arrive after it. */
export class Pipe {
  private packets: Packet[] = [];
  private timer?: ReturnType<typeof setTimeout>;
  private isEnded = false;
  constructor(private link: Link) {}
  write(deliver: () => void) {
    const writtenAt = now();
    this.packets.push({ deliver, writtenAt, arrivesAt: writtenAt + this.link.travelTime });
    this.awaitNext();
  }
  /** `deliver`: the other side learns that the connection is closed. */
  end(deliver: () => void) {
    this.isEnded = true;
    this.write(deliver);
  }
  /** Called when the network is back. */
  resume() {
    const [first] = this.packets;
    if (!first) return;
    const age = now() - first.writtenAt;
    if (this.isEnded && age > LAST_REPEAT) {
      this.packets = [];
      return this.link.close(this);
    }
    const repeat = REPEATS.find((time) => time >= age) ?? age;
    for (const packet of this.packets)
      packet.arrivesAt = first.writtenAt + repeat + this.link.travelTime;
    clearTimeout(this.timer);
    this.timer = undefined;
    this.awaitNext();
  }
  private awaitNext() {
    const [next] = this.packets;
    if (!next || this.timer || !this.link.isUp) return;
    this.timer = setTimeout(() => this.deliver(), next.arrivesAt - now());
  }
  private deliver() {
    this.timer = undefined;
    while (this.link.isUp && this.packets[0] && this.packets[0].arrivesAt <= now())
      this.packets.shift()?.deliver();
    this.awaitNext();
  }
}
