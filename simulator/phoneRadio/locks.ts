import type { Device } from '../devices/device';
import {
  foundLock,
  isPlatformLock,
  lockDataOf,
  lockSteps,
  macOf,
  type PlatformLock,
  SdkError,
} from '../devices/platformLocks';
import type { Radio } from './index';

/** ms; a lock is connected anew for each step */
const CONNECTS = 350;
const LATE = 6000;
/** after which the SDK gives up who is away */
const HOPES = 8000;
const SCANS = 200;

const after = (ms: number) => new Promise<void>((ready) => setTimeout(ready, ms));

interface Around {
  devices: () => Iterable<Device>;
  isBluetoothOn: () => boolean;
}

/** The lock platform's SDK in a phone, among the locks of a simulated house. */
export const locksRadio =
  ({ devices, isBluetoothOn }: Around): Radio<'locks'> =>
  ({ step, with: given }, tell) => {
    const locks = () => [...devices()].filter(isPlatformLock);
    const isThere = ({ mood, state }: PlatformLock) => state.isNear && mood !== 'silent';
    let scan: NodeJS.Timeout | undefined;

    async function reach(lock: PlatformLock | undefined): Promise<PlatformLock> {
      if (!isBluetoothOn()) throw new SdkError(3, 'Bluetooth is switched off');
      await after(lock?.mood === 'late' ? LATE : CONNECTS);
      if (lock && isThere(lock)) return lock;
      await after(HOPES);
      throw new SdkError(4, 'The lock is out of range');
    }

    async function run(): Promise<unknown> {
      if (step === 'initLock') {
        const { mac } = given[0] as { mac: string };
        const lock = await reach(locks().find((one) => macOf(one) === mac));
        if (!lock.state.isNew) throw new SdkError(8, 'The lock is in use already');
        lock.state.isNew = false;
        return lockDataOf(lock);
      }
      const [lockData, ...rest] = given;
      const { mac } = JSON.parse(Buffer.from(String(lockData), 'base64').toString() || '{}');
      const lock = await reach(locks().find((one) => macOf(one) === mac));
      if (lockData !== lockDataOf(lock)) throw new SdkError(9, 'The lock data is no longer valid');
      const onPart = (value: unknown) => tell.event({ is: 'part', value });
      return lockSteps[step]?.(lock, rest as never, onPart);
    }

    if (step === 'startScan')
      scan = setInterval(() => {
        if (!isBluetoothOn()) return;
        for (const lock of locks().filter(isThere))
          tell.event({ is: 'part', value: foundLock(lock) });
      }, SCANS);
    else
      run().then(
        (result) => tell.event({ is: 'done', result }),
        ({ code = 1, message }: SdkError) => tell.event({ is: 'failed', code, message }),
      );
    return { close: () => clearInterval(scan) };
  };
