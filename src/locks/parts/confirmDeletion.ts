import { confirm } from '../../app/messages/alert';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { canChangeSettings } from '../../device/settings/permissions';

export const confirmDeletion = async (lock: DeviceRecord, { name }: { name: string }) =>
  canChangeSettings(lock) &&
  (await confirm({
    title: translate('slock.askDelete', { name }),
    message: translate('slock.notifyWarningDelete', { name }),
    ok: translate('delete'),
    destructive: true,
  }));
