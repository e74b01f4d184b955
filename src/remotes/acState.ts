import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { ignoreFailure } from '../platform/ignoreFailure';

// Air conditioners don't report their state. The server stores the last known one, so that all phones show the same
// state.

/**
 * Stores power, temperature, mode and fan in the background. If that fails, other phones show the state before until the
 * next command.
 */
export const updateValueStateAcDevice = (device_id: string, state: object) =>
  void RequestClient.asUser(ApiUrlTable.urlUpdateDeviceAC(), {
    device_id,
    value: JSON.stringify(state),
  }).catch(ignoreFailure);
