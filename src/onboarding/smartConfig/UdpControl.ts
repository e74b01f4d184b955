import { equalVal } from '../../app/helpers/values';
import { Secure } from '../../app/secure';
import { isRootId } from '../../device/topics';
import { udp } from '../../platform/udp';
import type { UdpSocket } from '../../platform/udp/types';
import { getConfigString } from '../common/deviceServer';
import type { DeviceTopicInfo } from '../common/topics';

/** Devices without an HTTP server announce themselves to this port of the phone, */
const PHONE_PORT = 8888;
/** and hear it on this one of their own. */
const DEVICE_PORT = 49_999;

// ms
const ANNOUNCED = 10_000;
/** between the two times that it is told its settings: nothing says whether it has heard them */
const AGAIN = 1000;
/** for which it works on them */
const TAKES = 4000;

/** "cmd1_<root id>_<anything>" */
function rootIdIn(bytes: Uint8Array): string | undefined {
  const [command, rootId = '', ...rest] = Secure.decrypt(bytes).split('_');
  return command === 'cmd1' && rest.length === 1 && isRootId(rootId) ? rootId : undefined;
}

/** Gives its topics and the broker to a device that only speaks in datagrams. One device at a time. */
export class UdpControl {
  private socket: UdpSocket | undefined;
  private timers: ReturnType<typeof setTimeout>[] = [];

  /**
   * Waits for the device and tells it the topics that `topicsFor` makes for its root id. Gives them, or nothing
   * when it is not heard. Fails as `topicsFor` does. Never ends once it is stopped.
   */
  run<T extends DeviceTopicInfo>(ip: string, topicsFor: (rootId: string) => T) {
    this.stop();
    return new Promise<T | undefined>((ready, refuse) => {
      const end = (topics?: T) => {
        this.stop();
        ready(topics);
      };
      const silence = this.after(ANNOUNCED, () => end());
      let isHeard = false;
      const socket = udp.bind(PHONE_PORT, {
        datagram: (bytes, { address }) => {
          const rootId = equalVal(address, ip) ? rootIdIn(bytes) : undefined;
          if (!rootId || isHeard) return;
          isHeard = true;
          clearTimeout(silence);
          try {
            const topics = topicsFor(rootId);
            const settings = Secure.encrypt(getConfigString(topics));
            const tell = () => socket.send(settings, { address: ip, port: DEVICE_PORT });
            tell();
            this.after(AGAIN, tell);
            this.after(TAKES, () => end(topics));
          } catch (error) {
            this.stop();
            refuse(error);
          }
        },
        error: () => end(),
      });
      this.socket = socket;
    });
  }

  private after(ms: number, act: () => void) {
    const timer = setTimeout(act, ms);
    this.timers.push(timer);
    return timer;
  }

  stop() {
    this.timers.splice(0).forEach(clearTimeout);
    this.socket?.close();
    this.socket = undefined;
  }
}
