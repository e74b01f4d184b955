import type { Radio } from '.';

/** The access point that a device opens. */
export interface AccessPoint {
  name: string;
  password: string;
  /** The phone is in it, or has left it. `close` ends the access point for it. */
  onPhone(isIn: boolean, close: () => void): void;
}

/** ms */
const JOINS = 400;
const GIVES_UP = 1500;

export const wifiRadio =
  (inReach: () => readonly AccessPoint[]): Radio<'wifi'> =>
  ({ name, password }, tell) => {
    const found = inReach().find((one) => one.name === name && one.password === password);
    let isIn = false;
    const end = () => tell.close('The access point has closed');
    const timer = found
      ? setTimeout(() => {
          isIn = true;
          found.onPhone(true, end);
          tell.event('joined');
        }, JOINS)
      : setTimeout(() => tell.close('The network is out of reach'), GIVES_UP);
    return {
      close() {
        clearTimeout(timer);
        if (isIn) found?.onPhone(false, end);
      },
    };
  };

/** ms */
const SCANS = 700;

export const networksRadio =
  (inReach: () => readonly AccessPoint[]): Radio<'networks'> =>
  (_, tell) => {
    const timer = setTimeout(
      () => tell.event(['Lan home', 'Neighbours', ...inReach().map(({ name }) => name)]),
      SCANS,
    );
    return { close: () => clearTimeout(timer) };
  };
