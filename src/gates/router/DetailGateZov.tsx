import {
  KEY_NAME_GATE_ROUTER_SETTING_SETTING,
  KEY_NAME_PASSWORD_DOOR,
} from '../../app/constants/routes';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { MenuItem } from '../../components/MenuItem';
import { RightActionIcon } from '../../components/RightActionIcon';
import { SettingChoice } from '../../components/SettingRows';
import { changeDataExtra } from '../../device/dataExtra';
import type { InfoSectionProps } from '../../device/family';
import { maySet } from '../../device/maySet';
import { isOwenDevice, isUserAdmin } from '../../device/rights';
import { hasPassword } from '../commands';
import { GATE_SLIDING, GATE_WING, getSubWingsTypeGate } from './wings';

async function saveWings(gate: DeviceRecord, wings: number) {
  try {
    await changeDataExtra(gate, (extra) => {
      extra.wings = wings;
    });
    flashMessageShowSuccess(translate('success'));
  } catch (error) {
    flashMessageShowError(error);
  }
}

/** How many wings the screen of a gate shows. */
export const WingsSetting = ({ device: gate }: InfoSectionProps) => (
  <SettingChoice
    icon="gate"
    text={translate('gate.wings')}
    sub={getSubWingsTypeGate(gate)}
    choices={[
      { value: GATE_SLIDING, text: translate('gate.slidingGate') },
      { value: GATE_WING, text: translate('gate.2-wingGate') },
    ]}
    mayChange={() => maySet(gate)}
    onChoose={(wings) => saveWings(gate, wings)}
  />
);

/** The way to the settings that the controller of a gate keeps, for its owner and for staff. */
export function DetailGateZov({ device: gate }: InfoSectionProps) {
  const open = () => {
    if (hasPassword(gate))
      RootNavigator.navigate(KEY_NAME_PASSWORD_DOOR, { type: 'Setting', deviceId: gate.id });
    else RootNavigator.navigate(KEY_NAME_GATE_ROUTER_SETTING_SETTING, { deviceId: gate.id });
  };
  if (!isOwenDevice(gate) && !isUserAdmin(currentUser())) return null;
  return (
    <MenuItem
      icon="cogs"
      text={translate('gate.advanceSetting')}
      right={<RightActionIcon />}
      onPress={open}
    />
  );
}
