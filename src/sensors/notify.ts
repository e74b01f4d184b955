import { flashMessageShowError } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { changeDevice } from '../device/changes';

/** Has the server tell people what happens at a device, or not. */
export async function changeNotify(device: DeviceRecord, isOn: boolean) {
  try {
    await RequestClient.post(ApiUrlTable.changeNotifyDevice(), {
      token_id: currentUser()?.token_id ?? '',
      device_id: device.id,
      enable: isOn ? 1 : 0,
    });
    appStore.dispatch(changeDevice(device, { enable_notify: isOn ? '1' : '0' }));
  } catch (error) {
    flashMessageShowError(error);
  }
}
