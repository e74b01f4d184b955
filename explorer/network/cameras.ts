import type { Radio } from '../../simulator/phoneRadio/radio';
import { houseWifi } from './lan';
import { isServerDisturbed } from './server';

// The camera manufacturer's SDK reaches cameras over the internet, except during their setup.

const isLocal = (call: string) => /Wifi$|Lan$|Hotspot$/.test(call);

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
    const loss = call.does === 'write' ? nextLoss : undefined;
    if (loss) nextLoss = undefined;
    const isDisturbed = () => (isLocal(call.does) ? !houseWifi.isUp : isServerDisturbed());
    const fail = () => client.event({ is: 'failed', reason: 'offline' });
    if (isDisturbed() || loss === 'change') {
      const timer = setTimeout(fail, TIMEOUT);
      return { close: () => clearTimeout(timer) };
    }
    const event = (message: never) =>
      loss || isDisturbed() ? void setTimeout(fail, TIMEOUT) : client.event(message);
    return cameras(call, { ...client, event });
  };
