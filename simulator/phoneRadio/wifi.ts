import type { Radio } from '.';

/** The access point that a device opens. */
export interface AccessPoint {
  name: string;
  password: string;
  /** The phone is in it, or has left it. */
  onPhone(isIn: boolean): void;
}

/** ms */
const JOINS = 400;
const GIVES_UP = 1500;

export const wifiRadio =
  (inReach: () => readonly AccessPoint[]): Radio<'wifi'> =>
  ({ name, password }, tell) => {
    const found = inReach().find((one) => one.name === name && one.password === password);
    let isIn = false;
    const timer = found
      ? setTimeout(() => {
          isIn = true;
          found.onPhone(true);
          tell.event('joined');
        }, JOINS)
      : setTimeout(() => tell.close('The network is out of reach'), GIVES_UP);
    return {
      close() {
        clearTimeout(timer);
        if (isIn) found?.onPhone(false);
      },
    };
  };
