import { Secure } from '../../app/secure';
import { udp } from '../../platform/udp';
import type { UdpSocket } from '../../platform/udp/types';

/**
 * Tells a device the name and the password of the Wi-Fi before it has joined any network. It cannot read what
 * is sent there, but it sees to whom: so the text, sealed, goes into the addresses of empty datagrams to groups,
 * two bytes each, "239.<number>.<byte>.<byte>". The first address holds the length.
 */

/** A device that has joined tells its address on this port of the phone. */
const ANSWERS = 8887;
/** any: nobody reads what is sent */
const NOWHERE = 8886;
/** ms between two datagrams; faster ones would get lost */
const PACE = 8;

const empty = new Uint8Array(1);

/** The groups whose addresses hold a text. */
function groupsOf(text: string): string[] {
  const bytes = Secure.encrypt(text);
  const groups = [`239.0.0.${bytes.length}`];
  for (let at = 0; at < bytes.length; at += 2)
    groups.push(`239.${at / 2 + 1}.${bytes[at]}.${bytes[at + 1]}`);
  return groups;
}

interface WifiToJoin {
  ssid: string;
  bssid: string;
  pass: string;
}

/** Goes on until a device has joined, the time is over, or it is stopped. */
export class WifiBroadcast {
  private socket: UdpSocket | undefined;
  private timers: ReturnType<typeof setTimeout>[] = [];

  /** `onEnd` is given the IP address of the device that has joined, or nothing. */
  start(wifi: WifiToJoin, limit: number, onEnd: (ip?: string) => void) {
    this.stop();
    const end = (ip?: string) => {
      this.stop();
      onEnd(ip);
    };
    const groups = groupsOf(JSON.stringify(wifi));
    let turn = 0;
    const socket = udp.bind(ANSWERS, {
      ready: () => {
        const send = () => {
          const address = groups[turn++ % groups.length];
          if (address) socket.send(empty, { address, port: NOWHERE });
        };
        this.timers.push(setInterval(send, PACE));
      },
      datagram: (bytes, { address }) => {
        if (Secure.decrypt(bytes) === 'joined') end(address);
      },
      error: () => end(),
    });
    this.socket = socket;
    this.timers.push(setTimeout(end, limit));
  }

  stop() {
    // One function ends both sorts of timers.
    this.timers.splice(0).forEach(clearTimeout);
    this.socket?.close();
    this.socket = undefined;
  }
}
