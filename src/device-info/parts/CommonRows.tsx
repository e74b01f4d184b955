import { useRef } from 'react';
import { KEY_PERMISSION_NOTIFY_DEVICE_OFFLINE } from '../../app/constants/roles';
import { KEY_NAME_SHARE_DEVICE } from '../../app/constants/routes';
import { flashMessageShowWarning } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { screens } from '../../app/navigation/screens';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { MenuItem } from '../../components/MenuItem';
import { RightActionIcon } from '../../components/RightActionIcon';
import { AppActionSheet } from '../../components/sheets/AppActionSheet';
import type { SheetHandle } from '../../components/sheets/Sheet';
import type { DeviceUser } from '../../device/requests';
import { checkAllowByPermission, isOwenDevice } from '../../device/rights';
import { setNotifyOffline, TURN_ON_NOTIFY_DEVICE } from '../notifyOffline';

interface ShareRowProps {
  device: DeviceRecord;
  shared: DeviceUser[];
  /** loads the people anew */
  onChange: () => void;
}

export function ShareRow({ device, shared, onChange }: ShareRowProps) {
  if (!screens.has(KEY_NAME_SHARE_DEVICE)) return null;
  const open = () =>
    isOwenDevice(device)
      ? RootNavigator.navigate(KEY_NAME_SHARE_DEVICE, {
          device,
          listUser: shared,
          onLoadShare: onChange,
          onDeleteSuccess: onChange,
        })
      : flashMessageShowWarning(translate('noOwenDevice'));
  return (
    <MenuItem
      icon="share-variant-outline"
      text={translate('share')}
      sub={translate('sharesub', { num: shared.length })}
      right={<RightActionIcon />}
      onPress={open}
    />
  );
}

const choices = ['on', 'off', 'cancel'] as const;

/** Does the person hear when the device goes offline? */
export function NotifyRow({ device }: { device: DeviceRecord }) {
  const sheet = useRef<SheetHandle>(null);
  const isOn = equalVal(device.notify_offline, TURN_ON_NOTIFY_DEVICE);
  return (
    <>
      <MenuItem
        icon="bell-outline"
        text={translate('notifyDeviceOff')}
        sub={translate(isOn ? 'on' : 'off')}
        right={<RightActionIcon />}
        onPress={() =>
          checkAllowByPermission(device, KEY_PERMISSION_NOTIFY_DEVICE_OFFLINE, true) &&
          sheet.current?.open()
        }
      />
      <AppActionSheet
        ref={sheet}
        title={translate('notifyDeviceOff')}
        options={choices.map((text) => ({ text: translate(text) }))}
        cancelButtonIndex={2}
        onSelect={(index) => index < 2 && setNotifyOffline(device, index === 0)}
      />
    </>
  );
}
