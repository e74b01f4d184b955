import { VERSION_HSRF_SUPPORT_SET_TIMER_DOOR_BELL } from '../../app/constants/rfHub';
import { KEY_NAME_LIST_RF_TEAM } from '../../app/constants/routes';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { screens } from '../../app/navigation/screens';
import { translate } from '../../app/texts/translate';
import { HistoryRow } from '../../components/devices/HistoryRow';
import { InfoRow } from '../../components/rows/InfoRow';
import type { InfoSectionProps, SettingRow } from '../../device/family/family';
import type { DeviceSetting } from '../../device/family/settings';
import { HsrfCmd } from '../../device/frames/HsrfCmd';
import { checkPermissionWithNoMsg, isOwenDevice } from '../../device/rights/rights';
import { obstacleToSet } from '../../device/settings/permissions';

const TeamRow = ({ device }: InfoSectionProps) =>
  isOwenDevice(device) && screens.has(KEY_NAME_LIST_RF_TEAM) ? (
    <InfoRow
      icon="account-group-outline"
      title="RFcenter.groupRfTeam"
      onPress={() => RootNavigator.navigate(KEY_NAME_LIST_RF_TEAM)}
    />
  ) : null;

const doorBells: DeviceSetting<boolean> = {
  icon: 'bell-outline',
  text: 'turnBellStatus',
  isPresent: ({ version }) => Number(version) >= VERSION_HSRF_SUPPORT_SET_TIMER_DOOR_BELL,
  obstacle: (hub) => (checkPermissionWithNoMsg(hub) ? obstacleToSet(hub) : 'noAdmin'),
  read: ({ silent }) => (silent === undefined ? undefined : equalVal(silent, 0)),
  choices: () => [
    { value: true, text: translate('turnOnBell') },
    { value: false, text: translate('turnOffBell') },
  ],
  write: (_, rings) => HsrfCmd.setStatusSilentDoorBell(rings ? 0 : 1),
};

export const hubRows: SettingRow[] = [TeamRow, doorBells, HistoryRow];
