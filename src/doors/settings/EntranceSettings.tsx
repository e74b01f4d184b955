import * as routes from '../../app/constants/routes';
import { flashMessageShowError } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { onChangerSateGoogleHomeService } from '../../app/server/meta';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { canLinkCamera } from '../../components/CameraView';
import { MenuItem } from '../../components/MenuItem';
import { RightActionIcon } from '../../components/RightActionIcon';
import { SettingSwitch } from '../../components/SettingRows';
import { changeDevice } from '../../device/changes';
import type { InfoSectionProps } from '../../device/family';
import { maySet } from '../../device/maySet';
import { changeNotify } from '../../sensors/notify';
import { knowMeByMyself } from './biometrics';

async function letAssistants(device: DeviceRecord, isOn: boolean) {
  const gg_access = isOn ? '1' : '0';
  try {
    await onChangerSateGoogleHomeService(device.root_id, gg_access);
    appStore.dispatch(changeDevice(device, { gg_access }));
  } catch (error) {
    flashMessageShowError(error);
  }
}

/** What doors and gates have in common: who opens them, who sees them, who hears of them. */
export function EntranceSettings({ device }: InfoSectionProps) {
  const open = (route: string) => () => RootNavigator.navigate(route, { device });
  return (
    <>
      <MenuItem
        icon="gesture"
        text={translate('entrance.pattern')}
        sub={translate(device.pass ? 'on' : 'off')}
        right={<RightActionIcon />}
        onPress={open(routes.KEY_NAME_SETUP_PASSWORD_DOOR)}
      />
      {device.pass ? (
        <SettingSwitch
          icon="fingerprint"
          text={translate('password.useBiometrics')}
          value={device.isEnableBiometric === true}
          mayChange={() => true}
          onChange={(isOn) => void knowMeByMyself(device, isOn)}
        />
      ) : null}
      {canLinkCamera() ? (
        <MenuItem
          icon="cctv"
          text={translate('entrance.camera')}
          sub={translate(device.camera_info ? 'on' : 'off')}
          right={<RightActionIcon />}
          onPress={() => maySet(device) && open(routes.KEY_NAME_CAMERA_LIST_TO_DEVICE)()}
        />
      ) : null}
      <SettingSwitch
        icon="bell-ring-outline"
        text={translate('entrance.notify')}
        value={equalVal(device.enable_notify ?? 0, 1)}
        mayChange={() => maySet(device)}
        onChange={(isOn) => void changeNotify(device, isOn)}
      />
      <SettingSwitch
        icon="microphone-outline"
        text={translate('entrance.assistants')}
        value={equalVal(device.gg_access ?? 0, 1)}
        mayChange={() => maySet(device)}
        onChange={(isOn) => void letAssistants(device, isOn)}
      />
    </>
  );
}
