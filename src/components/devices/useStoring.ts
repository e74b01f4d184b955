import type { DeviceRecord } from '../../app/records';
import { inTurn, useIsChanging } from '../../app/server/change';
import { useBusy } from '../useBusy';

/**
 * Like `useBusy`, for what a device stores, such as its "lock". If the user leaves the page and returns, it's still busy
 * until the device has replied.
 */
export function useStoring({ id }: DeviceRecord, what: string) {
  const thing = `${what} of device ${id}`;
  const { run } = useBusy();
  return {
    isBusy: useIsChanging(thing),
    run: (store: () => Promise<unknown>) => run(() => inTurn(thing, store)),
  };
}
