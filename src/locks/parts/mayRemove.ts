import { confirm } from '../../app/alert';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { maySet } from '../../device/maySet';

/** Asks before somebody can no longer open the lock. */
export const mayRemove = async (lock: DeviceRecord, { name }: { name: string }) =>
  maySet(lock) &&
  (await confirm({
    title: translate('slock.askDelete', { name }),
    message: translate('slock.notifyWarningDelete', { name }),
    ok: translate('delete'),
    cancel: translate('cancel'),
    destructive: true,
  }));
