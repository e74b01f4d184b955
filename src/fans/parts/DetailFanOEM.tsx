import { useEffect, useState } from 'react';
import { KEY_PERMISSION_ALL_TYPE_ALARM } from '../../app/constants/roles';
import { KEY_NAME_IR_HUB } from '../../app/constants/routes';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { HistoryRow } from '../../components/HistoryRow';
import { InfoRow } from '../../components/InfoRow';
import { SettingSwitch } from '../../components/SettingRows';
import { getBatteryText, getColorIconPinSensor } from '../../components/tiles/battery';
import { checkOnline } from '../../device/DeviceStatus';
import type { InfoSectionProps } from '../../device/family';
import { SwitchCmd } from '../../device/frames/SwitchCmd';
import { getDeviceById } from '../../device/lookup';
import { mayTellSetting } from '../../device/maySet';
import { sendCommand } from '../../device/mqtt/send';
import { checkAllowByPermission } from '../../device/rights';
import { tellSetting } from '../../sensors/tell';
import { ModalPressMode } from '../../switches/settings/ModalPressMode';
import { getTimeClickMode } from '../../switches/settings/support';
import { FanOemCmd } from '../oem/FanOemCmd';
import { isDC } from '../oem/state';
import { SmartModeRow } from './SmartModeRow';

const FULL = 100;
const LOW = 20;

/** How the battery is, in words. */
function batteryState(fan: DeviceRecord): string {
  const charge = Number(fan.battery ?? 0);
  if (!checkOnline(fan)) return translate('offline');
  if (!charge) return '-%';
  if (charge >= FULL) return translate('chargingComplete');
  const isCharging = fan.batteryStt && !equalVal(fan.batteryStt, 0);
  const state = isCharging ? 'charging' : charge <= LOW ? 'fan.lowBattery' : 'notCharging';
  return `${charge}%, ${translate(state)}`;
}

/** What can be set on one of the maker's own fans. */
export function DetailFanOEM({ device: fan, refreshes }: InfoSectionProps) {
  const [isOpen, setOpen] = useState(false);
  const { id } = fan;
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again with every refresh
  useEffect(() => {
    const record = getDeviceById(id);
    if (!record) return;
    sendCommand(record, SwitchCmd.getCmdGetClickMode(record));
    sendCommand(record, FanOemCmd.getInfoSmartMode(record));
  }, [id, refreshes]);
  return (
    <>
      <InfoRow
        icon="remote"
        title="ir.remotes"
        onPress={() => RootNavigator.navigate(KEY_NAME_IR_HUB, { device: fan })}
      />
      <SettingSwitch
        icon="bell-outline"
        text={translate('fan.beep')}
        value={equalVal(fan.buzz, 1)}
        mayChange={() => mayTellSetting(fan)}
        onChange={(isOn) => void tellSetting(fan, FanOemCmd.controlBuzz(fan, isOn ? 1 : 0))}
      />
      {isDC(fan) ? (
        <InfoRow
          icon={getBatteryText(fan)}
          iconColor={getColorIconPinSensor(fan)}
          title="fan.battery"
          sub={batteryState(fan)}
        />
      ) : null}
      <InfoRow
        icon="timer-sand"
        title="fanoem.turnOffTimer"
        sub={getTimeClickMode(fan)}
        onPress={() =>
          checkAllowByPermission(fan, KEY_PERMISSION_ALL_TYPE_ALARM, true) && setOpen(true)
        }
      />
      <SmartModeRow fan={fan} />
      <HistoryRow device={fan} />
      <ModalPressMode device={fan} isVisible={isOpen} onHind={() => setOpen(false)} />
    </>
  );
}
