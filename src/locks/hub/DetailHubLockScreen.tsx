import { KEY_HUB_LOCK_MANAGER_SCREEN, KEY_NAME_CHANGE_WIFI } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { InfoRow } from '../../components/rows/InfoRow';
import type { InfoSectionProps } from '../../device/family/family';
import { ifAllowed } from '../../device/settings/change';
import { canSendWifi } from '../../device-info/newWifi';

export function DetailHubLockScreen({ device: hub }: InfoSectionProps) {
  const open = (screen: typeof KEY_HUB_LOCK_MANAGER_SCREEN | typeof KEY_NAME_CHANGE_WIFI) => () =>
    RootNavigator.navigate(screen, { deviceId: hub.id });
  return (
    <>
      <InfoRow
        icon="lock-outline"
        title="HubLock.lockManager"
        {...ifAllowed(hub, open(KEY_HUB_LOCK_MANAGER_SCREEN))}
      />
      <InfoRow
        icon="wifi-cog"
        title="slock.setupWifi"
        {...ifAllowed(hub, open(KEY_NAME_CHANGE_WIFI), { isReady: canSendWifi })}
      />
    </>
  );
}
