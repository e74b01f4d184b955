import { flashMessageShowError, flashMessageShowSuccess } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { changeDevice } from '../device/changes';
import { fetchListRoom } from '../device/loading';

/** `wf_m` of a Wi-Fi door sensor that only wakes up to report */
const OCS_WIFI_TURN_ON_BATTERY_SAVE = 1;

/** A door sensor that a switch listens to over Bluetooth saves its battery; it also keeps the switch's id. */
export async function updateRootExtraSensor(sensor: DeviceRecord, { root_id }: DeviceRecord) {
  let extra: { listIdSwitch?: string[] };
  try {
    extra = sensor.root_extra ? JSON.parse(sensor.root_extra) : {};
  } catch {
    return;
  }
  const known = extra.listIdSwitch ?? [];
  const root_extra = JSON.stringify({
    ...extra,
    wf_m: OCS_WIFI_TURN_ON_BATTERY_SAVE,
    buzz: 0,
    listIdSwitch: known.includes(root_id) ? known : [...known, root_id],
  });
  try {
    await RequestClient.post(ApiUrlTable.urlUpdateDeviceRoot(), {
      token_id: currentUser()?.token_id ?? '',
      root_id: sensor.root_id,
      root_extra,
    });
    appStore.dispatch(changeDevice(sensor, { root_extra }));
    appStore.dispatch(fetchListRoom());
    flashMessageShowSuccess(translate('success'));
  } catch (error) {
    flashMessageShowError(error);
  }
}
