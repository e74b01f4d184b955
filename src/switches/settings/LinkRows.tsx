import * as routes from '../../app/constants/routes';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { screens } from '../../app/navigation/screens';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { InfoRow } from '../../components/InfoRow';
import { checkOnline } from '../../device/DeviceStatus';
import { extraOf } from '../../device/extraOf';
import { FunctionCustom } from '../../device/FunctionCustom';
import type { InfoSectionProps } from '../../device/family';
import { maySet } from '../../device/maySet';
import { isOwenDevice } from '../../device/rights';

const OFF = 0;
const ON = 1;
const isLinked = ({ powerWC }: DeviceRecord) => powerWC === OFF || powerWC === ON;

/** Whether a bathroom switch follows a presence sensor. */
export function getPowerWCName(device: DeviceRecord): string {
  if (!isLinked(device)) return translate('WCRoom.notLink');
  return translate(device.powerWC === ON ? 'on' : 'off');
}

/** Leads to the links of a channel with sensors. */
export function LinkRows({ device }: InfoSectionProps) {
  const { root_type: kind } = device;
  const isBathroom = FunctionCustom.isTypeWCSwitch(kind) || FunctionCustom.isTypeWCLan(kind);
  const stairSensors = extraOf(device).listPv41Linked as string[] | undefined;

  const openStairSensors = () => {
    if (!isOwenDevice(device)) return flashMessageShowWarning(translate('noAdmin'));
    if (!checkOnline(device)) return flashMessageShowError(translate('deviceOffline'));
    RootNavigator.navigate(routes.KEY_NAME_SWITCH_LINKED_PV41, { deviceId: device.id });
  };
  const openBathroomMode = () => {
    if (!maySet(device)) return;
    if (isLinked(device))
      return RootNavigator.navigate(routes.KEY_NAME_WC_MODE_DETAIL, { deviceId: device.id });
    if (!checkOnline(device)) return flashMessageShowWarning(translate('deviceOffline'));
    RootNavigator.navigate(routes.KEY_NAME_WC_MODE, { deviceId: device.id });
  };
  return (
    <>
      {FunctionCustom.isSwitchSupportLinkStairSensorInApp(device) &&
      screens.has(routes.KEY_NAME_SWITCH_LINKED_PV41) ? (
        <InfoRow
          icon="stairs"
          title="switch.stairSensors"
          sub={
            stairSensors?.length
              ? translate('switch.linkedSensors', { num: stairSensors.length })
              : translate('WCRoom.notLink')
          }
          onPress={openStairSensors}
        />
      ) : null}
      {isBathroom && screens.has(routes.KEY_NAME_WC_MODE) ? (
        <InfoRow
          icon="shower"
          title="switch.bathroomMode"
          sub={getPowerWCName(device)}
          onPress={openBathroomMode}
        />
      ) : null}
    </>
  );
}
