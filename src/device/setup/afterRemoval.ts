import { removalSteps } from '../../app/lifecycle';
import { isRefusal } from '../../app/messages/errors';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/messages/flash';
import type { JobType, PlannedJob } from '../../app/outbox/job';
import { addJob, addPlanned } from '../../app/outbox/outbox';
import type { DeviceRecord } from '../../app/records';
import { findProcessed } from '../../app/server/findProcessed';
import { allHouses, currentHouse } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { loadRooms } from '../house/inRooms';
import { getAllDeviceByRoom } from '../records/lookup';

interface Removal {
  rootId: string;
  name: string;
  houseId?: string;
  /** ms since 1970 */
  sentAt: number;
  jobs: readonly PlannedJob[];
}

/** The latest removal of a device, until its outcome is known or the app is closed */
interface Removing {
  /** Whether the server has confirmed it. Undefined if the reply is lost. */
  reply: Promise<boolean | undefined>;
  finish: () => unknown;
  finishLate: () => unknown;
}
const removing = new Map<string, Removing>();

async function isGone({ rootId, houseId = '' }: Removal) {
  const devices = getAllDeviceByRoom(await loadRooms(houseId));
  return devices.every(({ root_id }) => root_id !== rootId) || undefined;
}

/** Does what follows a removal, even if the server's reply is lost or the app is closed meanwhile. */
export const afterRemoval: JobType<Removal> = {
  name: 'afterRemoval',
  key: ({ rootId }) => `removal of ${rootId}`,
  async run({ data, save }) {
    const { rootId, name, houseId, sentAt, jobs } = data;
    const known = removing.get(rootId);
    const isConfirmed = await known?.reply;
    // Without the house, nothing is left to do.
    const hasLeft = !!allHouses()?.every(({ id }) => id !== houseId);
    const isRemoved =
      isConfirmed ?? (!hasLeft && (await findProcessed(sentAt, () => isGone(data))));
    if (removing.get(rootId) === known) removing.delete(rootId);
    if (!isRemoved) return;
    if (!isConfirmed) known?.finishLate();
    known?.finish();
    const adding = jobs.map(addPlanned);
    // From now on, they continue on their own.
    await save({ jobs: [] });
    const outcomes = await Promise.all(adding);
    const waiting = new Set<string>();
    for (const [at, outcome] of outcomes.entries()) {
      if (outcome.is === 'refused') flashMessageShowError(outcome.reason);
      const { waitsFor } = jobs[at] ?? {};
      if (outcome.is === 'pending' && waitsFor) waiting.add(waitsFor);
    }
    const devices = [...waiting].join(', ');
    if (devices) flashMessageShowWarning(translate('device.unlinkLater', { name, devices }));
  },
  title: () => undefined,
};

/**
 * Call this when the owner removes a device or hands it over, while its records exist. `request` is the request to the
 * server. `finishLate`: called if its reply is lost, but the server has removed the device.
 */
export function followRemoval(
  device: DeviceRecord,
  request: Promise<unknown>,
  finishLate: () => unknown = () => {},
) {
  const { root_id: rootId, name } = device;
  const { jobs, finish } = removalSteps(device);
  const reply = request.then(
    () => true,
    (error) => (isRefusal(error) ? false : undefined),
  );
  removing.set(rootId, { reply, finish, finishLate });
  const houseId = currentHouse()?.id;
  void addJob(afterRemoval, { rootId, name, houseId, sentAt: Date.now(), jobs });
}
