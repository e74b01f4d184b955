import { useEffect, useRef, useState } from 'react';
import { WAIT_MODE_LED } from '../../app/constants/lighting';
import { KEY_PERMISSION_SETTING_ADVANCED } from '../../app/constants/roles';
import {
  KEY_STAIR_LED_CHILD_SCREEN,
  KEY_STAIR_LED_SENSOR_SCREEN,
} from '../../app/constants/routes';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { translate } from '../../app/texts/translate';
import { CustomSwitch } from '../../components/CustomSwitch';
import { MenuItem, type MenuItemProps } from '../../components/MenuItem';
import { RightActionIcon } from '../../components/RightActionIcon';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { checkOnline } from '../../device/DeviceStatus';
import type { InfoSectionProps } from '../../device/family';
import { isOnceStairLed } from '../../device/helpers';
import { getDeviceById } from '../../device/lookup';
import { mayTell } from '../commands';
import { changeBuzzStatus, followSensors, isOn, loadData } from '../stairLed';
import { StairLedDelayModeModal } from './StairColorPicker';
import { ViewSetStepModal, ViewSetTimerModal } from './StairDialogs';

const Row = (props: MenuItemProps) => <MenuItem right={<RightActionIcon />} {...props} />;

/** On the information page of a stair LED controller: its steps, times and sensors. */
export function StairLedSection({ device, refreshes }: InfoSectionProps) {
  const waitingLight = useRef<Pick<SheetHandle, 'open' | 'close'>>(null);
  const [dialog, setDialog] = useState<'steps' | 'times'>();
  const { id } = device;
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again with every refresh
  useEffect(() => {
    const controller = getDeviceById(id);
    if (controller && checkOnline(controller)) loadData(controller);
  }, [id, refreshes]);

  const ifAllowed = (act: () => void) => () =>
    mayTell(device, KEY_PERMISSION_SETTING_ADVANCED) && act();
  const [first, second] = device.ledNumsteps ?? [];
  return (
    <>
      <MenuItem
        icon="motion-sensor"
        text={translate('StairLed.followSensors')}
        right={
          <CustomSwitch
            aria-label={translate('StairLed.followSensors')}
            value={isOn(device.enableLed)}
            onValueChange={(value) => ifAllowed(() => followSensors(device, value))()}
          />
        }
      />
      <MenuItem
        icon="alarm-light-outline"
        text={translate('StairLed.buzzer')}
        right={
          <CustomSwitch
            aria-label={translate('StairLed.buzzer')}
            value={isOn(device.buzz)}
            onValueChange={(value) => ifAllowed(() => changeBuzzStatus(device, value))()}
          />
        }
      />
      <Row
        icon="stairs"
        text={translate('StairLed.stepSetting')}
        sub={
          first === undefined
            ? undefined
            : isOnceStairLed(device)
              ? String(first)
              : translate('StairLed.stepCount', { first, second })
        }
        onPress={ifAllowed(() => setDialog('steps'))}
      />
      <Row
        icon="timer-cog-outline"
        text={translate('StairLed.settingTime')}
        sub={
          device.waitTime === undefined
            ? undefined
            : translate('StairLed.timesSub', { seconds: device.waitTime })
        }
        onPress={ifAllowed(() => setDialog('times'))}
      />
      <Row
        icon="weather-night"
        text={translate('StairLed.delayMode')}
        sub={translate(equalVal(device.wait_mode, WAIT_MODE_LED) ? 'on' : 'off')}
        onPress={ifAllowed(() => waitingLight.current?.open())}
      />
      <Row
        icon="leak"
        text={translate('StairLed.sensorSetting')}
        onPress={ifAllowed(() => RootNavigator.navigate(KEY_STAIR_LED_SENSOR_SCREEN, { device }))}
      />
      <Row
        icon="wrench-outline"
        text={translate('StairLed.maintenanceMode')}
        onPress={ifAllowed(() => RootNavigator.navigate(KEY_STAIR_LED_CHILD_SCREEN, { device }))}
      />
      {dialog === 'steps' ? (
        <ViewSetStepModal device={device} onHind={() => setDialog(undefined)} />
      ) : null}
      {dialog === 'times' ? (
        <ViewSetTimerModal device={device} onHind={() => setDialog(undefined)} />
      ) : null}
      <StairLedDelayModeModal ref={waitingLight} device={device} />
    </>
  );
}
