import { VERSION_HSRF_SUPPORT_SET_TIMER_DOOR_BELL } from '../../app/constants/rfHub';
import { KEY_NAME_LIST_RF_TEAM } from '../../app/constants/routes';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { screens } from '../../app/navigation/screens';
import { translate } from '../../app/texts/translate';
import { HistoryRow } from '../../components/HistoryRow';
import { InfoRow } from '../../components/InfoRow';
import { SettingChoice } from '../../components/SettingRows';
import type { InfoSectionProps } from '../../device/family';
import { HsrfCmd } from '../../device/frames/HsrfCmd';
import { mayTellSetting } from '../../device/maySet';
import { checkPermission, isOwenDevice } from '../../device/rights';
import { tellSetting } from '../tell';

/** On the page of a radio hub: the hubs that it works with, and whether door bells ring. */
export function SettingRfHubScreen({ device }: InfoSectionProps) {
  const canSilence = Number(device.version) >= VERSION_HSRF_SUPPORT_SET_TIMER_DOOR_BELL;
  return (
    <>
      {isOwenDevice(device) && screens.has(KEY_NAME_LIST_RF_TEAM) ? (
        <InfoRow
          icon="account-group-outline"
          title="RFcenter.groupRfTeam"
          onPress={() => RootNavigator.navigate(KEY_NAME_LIST_RF_TEAM)}
        />
      ) : null}
      {canSilence ? (
        <SettingChoice
          icon="bell-outline"
          text={translate('turnBellStatus')}
          sub={translate(equalVal(device.silent, 0) ? 'turnOnBell' : 'turnOffBell')}
          choices={[
            { value: 0, text: translate('on') },
            { value: 1, text: translate('off') },
          ]}
          mayChange={() => mayTellSetting(device) && checkPermission(device)}
          onChoose={(silent) => tellSetting(device, HsrfCmd.setStatusSilentDoorBell(silent))}
        />
      ) : null}
      <HistoryRow device={device} />
    </>
  );
}
