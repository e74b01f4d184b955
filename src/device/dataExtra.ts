import type { DeviceDataExtra, DeviceRecord, Reply, UserRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { myToken } from '../app/session';
import { appStore } from '../app/store';
import { updateStateAcDevice } from './acState';
import { openCameraInfo, sealCameraInfo } from './cameraInfo';
import { extraOf } from './extraOf';
import { FunctionCustom } from './FunctionCustom';
import { isOf } from './kinds';
import { getDeviceById } from './lookup';
import { getDeviceInfoApi } from './requests';
import { updateDevice } from './slices/room';

/** Replaces all settings that the server keeps with a record. */
export const updateDataExtra = (
  token_id: string,
  device_id: string,
  extra: DeviceDataExtra,
): Promise<Reply> =>
  RequestClient.post(ApiUrlTable.updateDataExtra(), {
    token_id,
    device_id,
    data_extra: JSON.stringify(extra),
  });

/** The place of a lamp in its LED network, noted while the lamp joins: its record may not be here yet. */
export const updateDataExtraLed = (
  { token_id }: Pick<UserRecord, 'token_id'>,
  device_id: string,
  extra: DeviceDataExtra,
) => updateDataExtra(token_id, device_id, extra);

/** the last change of each record that is under way */
const queues = new Map<string, Promise<unknown>>();

const isStreamCamera = isOf('streamCamera');
/** Infrared remotes have a request of their own; the login of a camera is sealed. */
function store({ id, root_id, root_type: kind }: DeviceRecord, extra: DeviceDataExtra) {
  if (FunctionCustom.isTypeIRChild(kind)) return updateStateAcDevice(id, extra);
  const sent = isStreamCamera(kind) ? sealCameraInfo(extra, root_id) : extra;
  return updateDataExtra(myToken(), id, sent);
}

const newest = (device: DeviceRecord) => getDeviceById(device.id) ?? device;

/** What the server keeps now. */
async function storedExtra(record: DeviceRecord): Promise<DeviceDataExtra> {
  const { data } = await getDeviceInfoApi(record.id, myToken());
  const stored = { ...record, data_extra: data ? data.data_extra : record.data_extra };
  if (isStreamCamera(record.root_type)) openCameraInfo(stored);
  return extraOf(stored);
}

/** Gives the settings with a change, and the names of those that it concerns. */
function changed(extra: DeviceDataExtra, change: (extra: DeviceDataExtra) => void) {
  const result: DeviceDataExtra = JSON.parse(JSON.stringify(extra));
  change(result);
  const names = Object.keys({ ...extra, ...result }).filter(
    (name) => JSON.stringify(extra[name]) !== JSON.stringify(result[name]),
  );
  return { result, names };
}

/**
 * Changes some of a record's settings, on the server and then in the store. The server takes all of them at once: a
 * change starts from what it keeps by then, which other phones change too, and one waits for the other. Fails with the
 * server's text, and nothing is changed then.
 */
export async function changeDataExtra(
  device: DeviceRecord,
  change: (extra: DeviceDataExtra) => void,
): Promise<void> {
  const earlier = queues.get(device.id);
  const saving = (async () => {
    await earlier?.catch(() => {});
    const { names: here } = changed(extraOf(newest(device)), change);
    const { result, names } = changed(await storedExtra(newest(device)), change);
    await store(newest(device), result);
    // Of the others the device may have told something by now that the server does not know.
    const saved = newest(device);
    const news = [...here, ...names].map((name) => [name, result[name]]);
    saved.data_extra = { ...extraOf(saved), ...Object.fromEntries(news) };
    appStore.dispatch(updateDevice(saved));
  })();
  queues.set(device.id, saving);
  try {
    await saving;
  } finally {
    if (queues.get(device.id) === saving) queues.delete(device.id);
  }
}
