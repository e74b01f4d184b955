import { flashMessageShowError } from '../app/flash';
import type { DeviceDataExtra, Id } from '../app/records';
import type { Params } from '../app/server/RequestClient';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';

// A remote for an air conditioner hears nothing back: the server keeps what was last sent, for all phones.

const update = (device_id: Id, change: Params) =>
  RequestClient.asUser(ApiUrlTable.urlUpdateDeviceAC(), {
    device_id,
    ...change,
  });

/** Replaces the limits and other settings. Change them through `changeDataExtra` only. */
export const updateStateAcDevice = (device_id: Id, extra: DeviceDataExtra) =>
  update(device_id, { data_extra: JSON.stringify(extra) });

/** Keeps power, temperature, mode and fan. Nobody waits for it. */
export const updateValueStateAcDevice = (device_id: Id, state: object) =>
  void update(device_id, { value: JSON.stringify(state) }).catch(flashMessageShowError);
