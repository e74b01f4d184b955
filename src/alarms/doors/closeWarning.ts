import type { DeviceRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { appStore } from '../../app/store';
import { changeDevice } from '../../device/changes';

// Time of day at which users are warned if the door is open. The server stores the time; the device record contains a
// copy.

const storeTime = (door: DeviceRecord, timeDoorTime: string | undefined) =>
  appStore.dispatch(changeDevice(door, { timeDoorTime }));

export async function loadCloseWarning(door: DeviceRecord) {
  const { data } = await RequestClient.asUser<string | null>(
    ApiUrlTable.urlGetTimeWarningCloseDoor(),
    {
      device_id: door.id,
    },
  );
  storeTime(door, data || undefined);
}

export async function saveCloseWarning(door: DeviceRecord, time: string) {
  await RequestClient.asUser(ApiUrlTable.urlSetTimeWarningCloseDoor(), {
    device_id: door.id,
    time,
  });
  storeTime(door, time);
}

export async function deleteCloseWarning(door: DeviceRecord) {
  await RequestClient.asUser(ApiUrlTable.urlDeleteTimeWarningCloseDoor(), { device_id: door.id });
  storeTime(door, undefined);
}
