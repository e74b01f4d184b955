import { ACTION_TOGGLE } from '../../app/constants/actions';
import { debouncePerKey } from '../../app/helpers/values';
import { flashMessageShowError } from '../../app/messages/flash';
import type { JobType } from '../../app/outbox/job';
import { addJob } from '../../app/outbox/outbox';
import { pendingJobs } from '../../app/outbox/slice';
import type { DeviceDataExtra, DeviceRecord, Numeric } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { changeDataExtra } from '../../device/changes/dataExtra';
import { extraOf } from '../../device/records/extraOf';
import { getDeviceById } from '../../device/records/lookup';
import { isOwenDevice } from '../../device/rights/rights';
import type { ButtonActions, ZelLinks } from '../records';

// Stores which key presses of scene buttons control a device. The device or its gateway executes these links; the
// server stores a copy in `data_extra`, which all phones show.

/** The server may return an array instead of an object; its indices become the keys. */
export const normalizeZelLinks = (stored: unknown): ZelLinks =>
  typeof stored === 'object' && stored !== null ? { ...(stored as ZelLinks) } : {};

/** Merges changes into the stored links, and removes buttons without actions. */
function changeLinks(extra: DeviceDataExtra, changes: ZelLinks) {
  const links = normalizeZelLinks(extra.zelLinks);
  for (const [buttonKey, change] of Object.entries(changes)) {
    const actions = Object.entries({ ...links[buttonKey], ...change }).filter(
      ([, action]) => action !== null,
    );
    if (actions.length > 0) links[buttonKey] = Object.fromEntries(actions);
    else delete links[buttonKey];
  }
  extra.zelLinks = links;
}

interface LinkChanges {
  /** Only the fields that the job needs, because the device's house may not be loaded when it runs. */
  device: Pick<DeviceRecord, 'id' | 'root_id' | 'root_type' | 'name'>;
  /** If the value of a key press is null, its action is removed. */
  links: ZelLinks;
}

/** Saves links on the server after the device has accepted them. */
export const saveButtonLinks: JobType<LinkChanges> = {
  name: 'saveButtonLinks',
  key: ({ device }) => `buttonLinks ${device.id}`,
  run: ({ data: { device, links } }) =>
    changeDataExtra(getDeviceById(device.id) ?? (device as DeviceRecord), (extra) =>
      changeLinks(extra, links),
    ),
  title: ({ device: { name } }) => translate('job.saveButtonLinks', { name }),
};

async function saveLinks({ id, root_id, root_type, name }: DeviceRecord, links: ZelLinks) {
  const outcome = await addJob(saveButtonLinks, {
    device: { id, root_id, root_type, name },
    links,
  });
  // The user may have deleted the device meanwhile.
  if (outcome.is === 'refused' && getDeviceById(id)) flashMessageShowError(outcome.reason);
}

/** Changes that devices have just reported, by record id. */
const reportedChanges = new Map<string, ZelLinks>();

/** The links of a device, including those that the server doesn't know yet. */
function allLinksOf(device: DeviceRecord): ZelLinks {
  const pending = pendingJobs<LinkChanges>(saveButtonLinks).filter(
    ({ data }) => data.device.id === device.id,
  );
  const extra = { zelLinks: extraOf(device).zelLinks };
  for (const { data } of pending) changeLinks(extra, data.links);
  changeLinks(extra, reportedChanges.get(device.id) ?? {});
  return normalizeZelLinks(extra.zelLinks);
}

export const linksOf = (device: DeviceRecord, buttonKey: string): ButtonActions =>
  allLinksOf(device)[buttonKey] ?? {};

/** The action of a key press on the device; undefined for none. */
export function getZelBtnAction(
  device: DeviceRecord,
  buttonKey: string,
  value: number,
): number | undefined {
  const action = linksOf(device, buttonKey)[value];
  return action === undefined || action === null ? undefined : Number(action) || ACTION_TOGGLE;
}

/** ms after the last reply of a device; a switch sends one reply per channel */
const SAVE_DELAY = 200;

/**
 * Saves the action that a device has reported for a key press, or removes it if `action` is undefined. All phones in the
 * house receive the report; only the owner's phone saves it.
 */
export function setButtonAction(
  device: DeviceRecord,
  buttonKey: string,
  value: Numeric,
  action: number | undefined,
) {
  const { id } = device;
  if (!isOwenDevice(device) || getZelBtnAction(device, buttonKey, Number(value)) === action) return;
  const changes = reportedChanges.get(id) ?? {};
  reportedChanges.set(id, {
    ...changes,
    [buttonKey]: { ...changes[buttonKey], [value]: action ?? null },
  });
  debouncePerKey(
    `update_data_extra_${id}`,
    () => {
      const links = reportedChanges.get(id) ?? {};
      reportedChanges.delete(id);
      void saveLinks(device, links);
    },
    SAVE_DELAY,
  );
}

/** Removes the actions that a device no longer has. */
export function removeActions(
  device: DeviceRecord,
  isRemoved: (buttonKey: string, value: string) => boolean,
) {
  for (const [buttonKey, actions] of Object.entries(allLinksOf(device)))
    for (const value of Object.keys(actions ?? {}))
      if (isRemoved(buttonKey, value)) setButtonAction(device, buttonKey, value, undefined);
}
