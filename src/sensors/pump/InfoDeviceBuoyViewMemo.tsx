import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { InfoRow } from '../../components/InfoRow';
import { SettingChoice } from '../../components/SettingRows';
import { checkOnline } from '../../device/DeviceStatus';
import type { InfoSectionProps } from '../../device/family';
import { BuoyCmd } from '../../device/frames/BuoyCmd';
import { mayTellSetting } from '../../device/maySet';
import { isSwitchTurnOn } from '../../device/state';
import { NotifyRow } from '../parts/NotifyRow';
import { tellSetting } from '../tell';

/** How a pump follows the water in its tanks. */
export function InfoDeviceBuoyViewMemo({ device }: InfoSectionProps) {
  const isAutomatic = equalVal(device.buoyState, 1);
  const hasOneFloat = equalVal(device.buoyMode, 1);
  const isPumping = checkOnline(device) && isSwitchTurnOn(device);
  return (
    <>
      <SettingChoice
        icon="autorenew"
        text={translate('buoy.modeAutomatic')}
        sub={translate(isAutomatic ? 'on' : 'off')}
        choices={[
          { value: 1, text: translate('on') },
          { value: 0, text: translate('off') },
        ]}
        mayChange={() => mayTellSetting(device)}
        onChoose={(auto) => tellSetting(device, BuoyCmd.setStateAutoPump(auto))}
      />
      {isAutomatic ? (
        <>
          <BuoyModeActionSheet device={device} />
          {hasOneFloat ? null : (
            <InfoRow
              icon="waves"
              title="buoy.bottomTank"
              sub={translate(Number(device.p2) > 0 ? 'buoy.stillWater' : 'buoy.emptyWater')}
            />
          )}
          <InfoRow
            icon="water-pump"
            title="buoy.status"
            sub={translate(isPumping ? 'buoy.pump' : 'buoy.stopPump')}
          />
        </>
      ) : null}
      <NotifyRow device={device} title="buoy.notify" />
    </>
  );
}

/** With one float the pump only watches the upper tank. */
function BuoyModeActionSheet({ device }: { device: DeviceRecord }) {
  const modes = [
    { value: 0, text: translate('buoy.useBothBuoy') },
    { value: 1, text: translate('buoy.useOneBuoy') },
  ];
  return (
    <SettingChoice
      icon="format-list-numbered"
      text={translate('buoy.modeBuoy')}
      sub={modes[equalVal(device.buoyMode, 1) ? 1 : 0]?.text}
      choices={modes}
      mayChange={() => mayTellSetting(device)}
      onChoose={(mode) => tellSetting(device, BuoyCmd.setModeBuoy(mode))}
    />
  );
}
