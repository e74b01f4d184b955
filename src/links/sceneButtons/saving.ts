import { flashMessageShowError } from '../../app/flash';
import { debouncePerKey } from '../../app/helpers/values';
import type { DeviceDataExtra, DeviceRecord, Numeric } from '../../app/records';
import { appStore } from '../../app/store';
import { changeDataExtra } from '../../device/dataExtra';
import { getDeviceById } from '../../device/lookup';
import type { ZelLinks } from '../records';
import {
  addDataExtraPatch,
  clearDataExtraPatches,
  mergeAndClearDataExtraPatches,
  mergePatches,
} from '../slices';
import { getZelBtnAction, normalizeZelLinks } from './links';

/** ms after the last answer of a device: a switch answers once for each channel */
const BURST = 1000;

const { dispatch, getState } = appStore;

/** Brings changes into the stored links; what no longer does anything leaves no trace. */
export function changeLinks(extra: DeviceDataExtra, changes: ZelLinks) {
  const links = normalizeZelLinks(extra.zelLinks);
  for (const [buttonKey, change] of Object.entries(changes)) {
    const actions = Object.entries({ ...links[buttonKey], ...change }).filter(
      ([, action]) => action !== null,
    );
    if (change && actions.length > 0) links[buttonKey] = Object.fromEntries(actions);
    else delete links[buttonKey];
  }
  extra.zelLinks = links;
}

/** Saves the collected changes of one device's links once it has said all it had to say. */
function debouncedUpdateDataExtra(deviceId: string) {
  debouncePerKey(
    `update_data_extra_${deviceId}`,
    async () => {
      dispatch(mergeAndClearDataExtraPatches(deviceId));
      const { zelLinks } = getState().link.mergedData[deviceId] ?? {};
      dispatch(clearDataExtraPatches(deviceId));
      const device = getDeviceById(deviceId);
      try {
        if (device && zelLinks)
          await changeDataExtra(device, (extra) => changeLinks(extra, zelLinks));
      } catch {
        flashMessageShowError('Update failed');
      }
    },
    BURST,
  );
}

/** Notes what a press does with a device; undefined when it no longer does anything. */
export function noteAction(
  device: DeviceRecord,
  buttonKey: string,
  value: Numeric,
  action: number | undefined,
) {
  const waiting = mergePatches(getState().link.patches[device.id]).zelLinks?.[buttonKey]?.[value];
  const known = waiting === undefined ? getZelBtnAction(device, buttonKey, Number(value)) : waiting;
  if ((known ?? undefined) === action) return;
  dispatch(addDataExtraPatch(device.id, device.index_in_root, buttonKey, value, action ?? null));
  debouncedUpdateDataExtra(device.id);
}
