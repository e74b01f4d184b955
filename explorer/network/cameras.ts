import type { Radio } from '../../simulator/phoneRadio/radio';
import { addIncident } from '../engine/incidents';
import { houseWifi } from './lan';
import { isServerDisturbed } from './server';

// The camera manufacturer's SDK reaches cameras over the internet, except during their setup.

const isLocal = (call: string) => /Wifi$|Lan$|Hotspot$/.test(call);

/** A change of a setting */
export interface CameraChange {
  setting: string;
  value: unknown;
}
/** What a test can follow */
export const cameraChanges = {
  /** The phone sends a change, which may never arrive. */
  onWrite: (_change: CameraChange) => {},
  /** The camera has made a change. */
  onArrival: (_change: CameraChange) => {},
};

/** ms after which the SDK gives up */
const TIMEOUT = 5000;
/** What gets lost when the phone next changes a setting */
let nextLoss: 'change' | 'reply' | undefined;
export const loseNext = (part: typeof nextLoss) => {
  nextLoss = part;
};

export const overInternet =
  (cameras: Radio<'cameras'>): Radio<'cameras'> =>
  (call, client) => {
    const change = call.does === 'write' ? (call.with as CameraChange) : undefined;
    const loss = change && nextLoss;
    if (loss) {
      nextLoss = undefined;
      addIncident(TIMEOUT);
    }
    if (change) cameraChanges.onWrite(change);
    const isDisturbed = () => (isLocal(call.does) ? !houseWifi.isUp : isServerDisturbed());
    const fail = () => client.event({ is: 'failed', reason: 'offline' });
    if (isDisturbed() || loss === 'change') {
      const timer = setTimeout(fail, TIMEOUT);
      return { close: () => clearTimeout(timer) };
    }
    const event = (message: { is: string }) => {
      if (change && message.is === 'done') cameraChanges.onArrival(change);
      if (loss || isDisturbed()) setTimeout(fail, TIMEOUT);
      else client.event(message as never);
    };
    return cameras(call, { ...client, event });
  };
