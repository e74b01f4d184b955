import type { DeviceRecord } from '../../app/records';
import { ApiUrlTable } from '../../app/server/urls';
import { appStore } from '../../app/store';
import { changeDevice } from '../../device/changes';
import { post } from '../requests';

// At this time of the day people are warned when a door is still open. The record follows the server.

const keep = (door: DeviceRecord, timeDoorTime: string | undefined) =>
  appStore.dispatch(changeDevice(door, { timeDoorTime }));

export async function loadCloseWarning(door: DeviceRecord) {
  const { data } = await post<string | null>(ApiUrlTable.urlGetTimeWarningCloseDoor(), {
    device_id: door.id,
  });
  keep(door, data || undefined);
}

export async function saveCloseWarning(door: DeviceRecord, time: string) {
  await post(ApiUrlTable.urlSetTimeWarningCloseDoor(), { device_id: door.id, time });
  keep(door, time);
}

export async function deleteCloseWarning(door: DeviceRecord) {
  await post(ApiUrlTable.urlDeleteTimeWarningCloseDoor(), { device_id: door.id });
  keep(door, undefined);
}
