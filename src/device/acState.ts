import { flashMessageShowError, flashMessageShowSuccess } from '../app/flash';
import type { Id } from '../app/records';
import type { Params } from '../app/server/RequestClient';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentUser } from '../app/session';
import { translate } from '../app/texts/translate';

// A remote for an air conditioner hears nothing back: the server keeps what was last sent, for all phones.

async function update(device_id: Id, change: Params, isShowSuccess: boolean, onDone?: () => void) {
  try {
    const token_id = currentUser()?.token_id ?? '';
    await RequestClient.post(ApiUrlTable.urlUpdateDeviceAC(), { token_id, device_id, ...change });
    if (!isShowSuccess) return;
    flashMessageShowSuccess(translate('success'));
    onDone?.();
  } catch (error) {
    flashMessageShowError(error);
  }
}

/** Keeps the limits and other settings. `onDone` only runs together with the banner. */
export const updateStateAcDevice = (
  deviceId: Id,
  extra: object,
  isShowSuccess = false,
  onDone?: () => void,
) => update(deviceId, { data_extra: JSON.stringify(extra) }, isShowSuccess, onDone);

/** Keeps power, temperature, mode and fan. `onDone` only runs together with the banner. */
export const updateValueStateAcDevice = (
  deviceId: Id,
  state: object,
  isShowSuccess = false,
  onDone?: () => void,
) => update(deviceId, { value: JSON.stringify(state) }, isShowSuccess, onDone);
