import { OCS_WIFI_TURN_OFF_BUZZ, OCS_WIFI_TURN_ON_BATTERY_SAVE } from '../app/constants/sensors';
import { flashMessageShowError, flashMessageShowSuccess } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { fetchListRoom } from '../device/loading';
import { changeRootExtra, rootExtraOf } from '../device/rootExtra';

/** A door sensor that a switch listens to over Bluetooth saves its battery; it also keeps the switch's id. */
export async function updateRootExtraSensor(sensor: DeviceRecord, { root_id }: DeviceRecord) {
  const { listIdSwitch = [] } = rootExtraOf(sensor) as { listIdSwitch?: string[] };
  try {
    await changeRootExtra(sensor, {
      wf_m: OCS_WIFI_TURN_ON_BATTERY_SAVE,
      buzz: OCS_WIFI_TURN_OFF_BUZZ,
      listIdSwitch: listIdSwitch.includes(root_id) ? listIdSwitch : [...listIdSwitch, root_id],
    });
    appStore.dispatch(fetchListRoom());
    flashMessageShowSuccess(translate('success'));
  } catch (error) {
    flashMessageShowError(error);
  }
}
