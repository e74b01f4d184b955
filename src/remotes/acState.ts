import { debouncePerKey, equalVal } from '../app/helpers/values';
import { allowRefusal } from '../app/messages/errors';
import type { JobType } from '../app/outbox/job';
import { addJob } from '../app/outbox/outbox';
import { pendingJobs } from '../app/outbox/slice';
import type { DeviceRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { hasSameContent } from '../app/server/updates';
import { ApiUrlTable } from '../app/server/urls';
import { getDeviceInfoApi } from '../device/changes/inDevice';
import { markAsNewer } from '../device/changes/newerFields';

// Air conditioners don't report their state. The server stores the last known one, so that all phones show the same
// state.

interface KnownState {
  deviceId: string;
  /** power, temperature, mode and fan */
  state: object;
  /** What the server may have had until then. If it has something else, another phone has stored a newer state. */
  before: readonly unknown[];
}

/** Whether what the server has is older than this state. */
const isOlder = (stored: unknown, { before }: KnownState) =>
  before.some((one) => hasSameContent(one, stored));

export const saveAcState: JobType<KnownState> = {
  name: 'saveAcState',
  key: ({ deviceId }) => `state of ${deviceId}`,
  remainder: (earlier, newer) => (equalVal(earlier.deviceId, newer.deviceId) ? undefined : earlier),
  async run({ data, isRetry }) {
    const { deviceId: device_id, state } = data;
    if (isRetry && !isOlder((await getDeviceInfoApi(device_id)).data?.value, data)) return;
    const fields = { device_id, value: JSON.stringify(state) };
    // Not all guests may change the record.
    await RequestClient.asUser(ApiUrlTable.urlUpdateDeviceAC(), fields).catch(allowRefusal);
    markAsNewer({ id: device_id }, fields);
  },
  title: () => undefined,
};

const waitingState = (id: string) =>
  pendingJobs(saveAcState).find(({ data }) => equalVal(data.deviceId, id))?.data;

/** States that were replaced since the last call of `addJob`, by remote */
const replaced = new Map<string, unknown[]>();

/** Stores power, temperature, mode and fan in the background. `before`: the state until then */
export function updateValueStateAcDevice(deviceId: string, state: object, before: unknown) {
  replaced.set(deviceId, [...(replaced.get(deviceId) ?? []), before]);
  // A reply changes the state twice, first without the members that it doesn't contain.
  const save = () => {
    const waiting = waitingState(deviceId);
    const earlier = [...(waiting?.before ?? []), ...(replaced.get(deviceId) ?? [])];
    replaced.delete(deviceId);
    void addJob(saveAcState, { deviceId, state, before: earlier });
  };
  debouncePerKey(`AC ${deviceId}`, save, 0);
}

/** Restores the state that the server doesn't have yet. Call this after loading the remote from the server. */
export function applyWaitingState(device: DeviceRecord) {
  const waiting = waitingState(device.id);
  if (waiting && isOlder(device.value, waiting)) device.value = JSON.stringify(waiting.state);
}
