import { useState } from 'react';
import { ROOT_TYPE_OCS_WIFI } from '../../app/constants/kinds';
import {
  KEY_DOOR_SENSOR_BATTERY_SAVER,
  KEY_NAME_LINK_SENSOR_WITHOUT_HS,
} from '../../app/constants/routes';
import {
  OCS_WIFI_TURN_OFF_BUZZ,
  OCS_WIFI_TURN_ON_BATTERY_SAVE,
  OCS_WIFI_TURN_ON_BUZZ,
} from '../../app/constants/sensors';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { screens } from '../../app/navigation/screens';
import { translate } from '../../app/texts/translate';
import { HistoryRow } from '../../components/HistoryRow';
import { InfoRow } from '../../components/InfoRow';
import { SettingChoice } from '../../components/SettingRows';
import type { InfoSectionProps } from '../../device/family';
import { OcsCmd } from '../../device/frames/SensorCmd';
import { maySet, mayTellSetting } from '../../device/maySet';
import { isOwenDevice } from '../../device/rights';
import { changeRootExtra, rootExtraOf } from '../../device/rootExtra';
import { NotifyRow } from '../parts/NotifyRow';
import { AddressRow, BatteryRow, StateRow } from '../parts/SensorRows';
import { closeWarningText } from './closeWarning';
import { ModalWarningTimerCloseDoorSensor } from './ModalWarningTimerCloseDoorSensor';

/** Whether a door is open, and what its sensor does then. */
export function InfoDeviceOCSViewMemo({ device }: InfoSectionProps) {
  const isOpen = equalVal(device.valueSensor, OcsCmd.OCS_OPEN_VALUE);
  return (
    <>
      <StateRow
        device={device}
        icon={isOpen ? 'door-open' : 'door-closed'}
        title="ocsSensor.status"
        state={isOpen ? 'ocsSensor.open' : 'ocsSensor.close'}
      />
      <BatteryRow device={device} />
      {device.root_type === ROOT_TYPE_OCS_WIFI ? (
        <WifiRows device={device} />
      ) : (
        <AddressRow device={device} />
      )}
      <HistoryRow device={device} />
    </>
  );
}

type RowProps = Pick<InfoSectionProps, 'device'>;

/** The settings of a sensor on Wi-Fi. It takes them from the server when it wakes up. */
function WifiRows({ device }: RowProps) {
  const [isWarningOpen, setWarningOpen] = useState(false);
  const isSaving = equalVal(rootExtraOf(device).wf_m, OCS_WIFI_TURN_ON_BATTERY_SAVE);
  const open = (screen: string, params: object) => () =>
    maySet(device) && RootNavigator.navigate(screen, params);
  return (
    <>
      <InfoRow
        icon="door-closed-lock"
        title="warningClose"
        sub={closeWarningText(device)}
        onPress={() => mayTellSetting(device) && setWarningOpen(true)}
      />
      <ModalWarningTimerCloseDoorSensor
        device={device}
        isVisible={isWarningOpen}
        onHind={() => setWarningOpen(false)}
      />
      {screens.has(KEY_DOOR_SENSOR_BATTERY_SAVER) ? (
        <InfoRow
          icon="battery-heart-outline"
          title="ocsSensor.syncStatus"
          sub={translate(isSaving ? 'on' : 'off')}
          onPress={open(KEY_DOOR_SENSOR_BATTERY_SAVER, { device })}
        />
      ) : null}
      <NotifyRow device={device} title="notifyDoor" />
      {screens.has(KEY_NAME_LINK_SENSOR_WITHOUT_HS) ? (
        <InfoRow
          icon="link-variant"
          title="linkSwitchText"
          sub={translate('linkSensorOffline')}
          onPress={open(KEY_NAME_LINK_SENSOR_WITHOUT_HS, { onLoadList: () => {} })}
        />
      ) : null}
      {!isSaving && isOwenDevice(device) ? <SirenRow device={device} /> : null}
    </>
  );
}

function SirenRow({ device }: RowProps) {
  const { buzz = OCS_WIFI_TURN_ON_BUZZ } = rootExtraOf(device);
  const choose = async (value: number) => {
    try {
      await changeRootExtra(device, { buzz: value });
      flashMessageShowSuccess(translate('success'));
    } catch (error) {
      flashMessageShowError(error);
    }
  };
  return (
    <SettingChoice
      icon="bullhorn-outline"
      text={translate('ring')}
      sub={translate(equalVal(buzz, OCS_WIFI_TURN_ON_BUZZ) ? 'on' : 'off')}
      choices={[
        { value: OCS_WIFI_TURN_OFF_BUZZ, text: translate('offBell') },
        { value: OCS_WIFI_TURN_ON_BUZZ, text: translate('onBell') },
      ]}
      mayChange={() => isOwenDevice(device)}
      onChoose={choose}
    />
  );
}
