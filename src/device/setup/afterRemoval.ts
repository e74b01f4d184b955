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
import { namesOf } from '../reach/unreachable';
import { getAllDeviceByRoom } from '../records/lookup';

interface Removal {
  rootIds: readonly string[];
  /** The names of the devices */
  name: string;
  houseId?: string;
  /** ms since 1970 */
  sentAt: number;
  jobs: readonly PlannedJob[];
}

interface Removing {
  /** Whether the server has confirmed it. Undefined if the reply is lost. */
  reply: Promise<boolean | undefined>;
  /** What the features do */
  finish: () => unknown;
  /** What else is left to do if the reply is lost */
  finishLate: () => unknown;
}
/** The latest removal of each group of devices, until its outcome is known or the app is closed */
const removing = new Map<string, Removing>();

/** The loads that have just begun, by house. After an outage, all removals are checked at once. */
const loading = new Map<string, ReturnType<typeof loadRooms>>();
function loadTogether(houseId: string) {
  const rooms = loading.get(houseId) ?? loadRooms(houseId);
  loading.set(houseId, rooms);
  setTimeout(() => loading.delete(houseId));
  return rooms;
}

async function areGone({ rootIds, houseId = '' }: Removal) {
  const devices = getAllDeviceByRoom(await loadTogether(houseId));
  return devices.every(({ root_id }) => !rootIds.includes(root_id)) || undefined;
}

/** Does what follows a removal, even if the server's reply is lost or the app is closed meanwhile. */
export const afterRemoval: JobType<Removal> = {
  name: 'afterRemoval',
  key: ({ rootIds }) => rootIds.map((id) => `removal of ${id}`),
  remainder: (earlier, newer) =>
    earlier.rootIds.join() === newer.rootIds.join() ? undefined : earlier,
  async run({ data, save }) {
    const { rootIds, name, houseId, sentAt, jobs } = data;
    const removal = rootIds.join();
    const known = removing.get(removal);
    const isConfirmed = await known?.reply;
    // Without the house, nothing is left to do.
    const hasLeft = !!allHouses()?.every(({ id }) => id !== houseId);
    const areRemoved =
      isConfirmed ?? (!hasLeft && (await findProcessed(sentAt, () => areGone(data))));
    // The user has tried again since. What follows then depends on that attempt.
    if (removing.get(removal) !== known) return;
    removing.delete(removal);
    if (!areRemoved) return;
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
 * Call this when the owner removes devices or hands them over, while their records exist. `request` is the request to
 * the server. `finishLate`: called if its reply is lost, but the server has removed them.
 */
export function followRemoval(
  devices: readonly DeviceRecord[],
  request: Promise<unknown>,
  finishLate: () => unknown = () => {},
) {
  const rootIds = devices.map(({ root_id }) => root_id);
  const steps = devices.map(removalSteps);
  const finish = () => steps.map((one) => one.finish());
  const reply = request.then(
    () => true,
    (error) => (isRefusal(error) ? false : undefined),
  );
  removing.set(rootIds.join(), { reply, finish, finishLate });
  void addJob(afterRemoval, {
    rootIds,
    name: namesOf(devices),
    houseId: currentHouse()?.id,
    sentAt: Date.now(),
    jobs: steps.flatMap(({ jobs }) => jobs),
  });
}
