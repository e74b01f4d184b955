import { useState } from 'react';
import { ROOT_TYPE_VORN_SWSHOCK } from '../../app/constants/kinds';
import {
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
} from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { type TextKey, translate } from '../../app/texts/translate';
import { InfoRow } from '../../components/InfoRow';
import { SettingChoice } from '../../components/SettingRows';
import { askDevice } from '../../device/ask';
import { checkOnline } from '../../device/DeviceStatus';
import { FunctionCustom } from '../../device/FunctionCustom';
import { LanCmd } from '../../device/frames/LanCmd';
import { SwitchCmd } from '../../device/frames/SwitchCmd';
import { maySet, mayTellSetting } from '../../device/maySet';
import { isSwitchTurnOn } from '../../device/state';

const isMesh = ({ root_type }: DeviceRecord) => root_type === ROOT_TYPE_VORN_SWSHOCK;

// What such a switch is told, in the words of its network.
const question = (device: DeviceRecord) =>
  isMesh(device) ? LanCmd.getStatusAntiShockLan(device) : SwitchCmd.getStatusAntiShock(device);
const test = (device: DeviceRecord) =>
  isMesh(device)
    ? LanCmd.cmdSendStatusAntiShockTest(device)
    : SwitchCmd.sendTestAntiShock(device, currentUser()?.id);
const protection = (device: DeviceRecord, isOn: boolean) => {
  const disable = isOn ? 0 : 1;
  return isMesh(device)
    ? LanCmd.setEnableLeakage(device, disable)
    : SwitchCmd.disableAntiShock(device, currentUser()?.id, disable);
};

/** Protection against electric shock, of the switches that have it. */
export function ShockRows({ device }: { device: DeviceRecord }) {
  const [isAsking, setAsking] = useState(false);
  if (!FunctionCustom.isTypeShock(device.root_type) && !isMesh(device)) return null;

  const tell = async (command: string, done: TextKey) => {
    setAsking(true);
    try {
      await askDevice({ device, command });
      flashMessageShowSuccess(translate(done));
    } catch {
      flashMessageShowError(translate('deviceSilent', { nameDevice: device.name }));
    }
    setAsking(false);
  };
  const ifOnline = (act: () => void) => () =>
    checkOnline(device) ? act() : flashMessageShowWarning(translate('deviceOffline'));
  const runTest = () => {
    if (!maySet(device)) return;
    if (isSwitchTurnOn(device)) tell(test(device), 'switch.shockTested');
    else flashMessageShowWarning(translate('textShowTurnDevice'));
  };
  return (
    <>
      <InfoRow
        icon="shield-alert-outline"
        title="switch.shockState"
        sub={translate(equalVal(device.leakage, 1) ? 'switch.leaks' : 'switch.noLeak')}
        disabled={isAsking}
        onPress={ifOnline(() => tell(question(device), 'switch.shockAsked'))}
      />
      <InfoRow
        icon="flash-alert-outline"
        title="switch.shockTest"
        sub={translate('switch.shockTestHint')}
        disabled={isAsking}
        onPress={ifOnline(runTest)}
      />
      <SettingChoice
        icon="shield-outline"
        text={translate('switch.shockProtection')}
        choices={[
          { value: true, text: translate('on') },
          { value: false, text: translate('off') },
        ]}
        mayChange={() => mayTellSetting(device)}
        isSaving={isAsking}
        onChoose={(isOn) =>
          tell(protection(device, isOn), isOn ? 'switch.shockOn' : 'switch.shockOff')
        }
      />
    </>
  );
}
