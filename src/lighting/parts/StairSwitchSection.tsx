import { useEffect } from 'react';
import {
  KEY_NAME_CHOSE_SENSOR_FOR_STAIR_SCREEN,
  KEY_NAME_MOTION_STAIR_SCREEN,
  KEY_NAME_STAIR_SCREEN,
} from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { translate } from '../../app/texts/translate';
import { InfoRow } from '../../components/InfoRow';
import { SettingSwitch } from '../../components/SettingRows';
import type { InfoSectionProps } from '../../device/family';
import { getDeviceById } from '../../device/lookup';
import { maySet, mayTellSetting } from '../../device/maySet';
import { sendCommand } from '../../device/mqtt/send';
import { StairCmd } from '../StairCmd';

/** On the information page of a stair switch: what works together with it. */
export function StairSwitchSection({ device, refreshes }: InfoSectionProps) {
  const { id } = device;
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again with every refresh
  useEffect(() => {
    const stairs = getDeviceById(id);
    if (stairs) sendCommand(stairs, StairCmd.getStateRunSensor());
  }, [id, refreshes]);

  const go = (route: string) => () => maySet(device) && RootNavigator.navigate(route, { device });
  return (
    <>
      <InfoRow icon="link-variant" title="Stair.switches" onPress={go(KEY_NAME_STAIR_SCREEN)} />
      <InfoRow
        icon="motion-sensor"
        title="Stair.motionSensors"
        onPress={go(KEY_NAME_MOTION_STAIR_SCREEN)}
      />
      <InfoRow
        icon="leak"
        title="Stair.houseSensor"
        onPress={go(KEY_NAME_CHOSE_SENSOR_FOR_STAIR_SCREEN)}
      />
      <SettingSwitch
        icon="walk"
        text={translate('Stair.followSensors')}
        value={!!device.stateRunSensor}
        mayChange={() => mayTellSetting(device)}
        onChange={(isOn) =>
          sendCommand(
            device,
            StairCmd.setStateRunSensor(isOn ? StairCmd.SENSOR_ON : StairCmd.SENSOR_OFF),
          )
        }
      />
    </>
  );
}
