import { sleep } from '../../app/helpers/async';
import { equalVal } from '../../app/helpers/values';
import { type JobType, keepTrying } from '../../app/outbox/job';
import { addJob } from '../../app/outbox/outbox';
import type { DeviceRecord, Id } from '../../app/records';
import { SwitchCmdNew } from '../../device/frames/SwitchCmdNew';
import { findTarget, type JobTarget, targetOf } from '../../device/house/loaded';
import { canLink } from '../../device/kinds/kinds';
import { rootExtraOf } from '../../device/records/extraOf';
import {
  currentDevices,
  getChannels,
  getDeviceById,
  onePerDevice,
} from '../../device/records/lookup';
import { DEVICE_LINKS, mayStoreLinks } from '../../device/settings/links';
import { requestOrThrow } from '../../device/settings/send';
import { orElse } from '../../platform/ignoreFailure';
import { getListLinkedFromDevice } from '../groups';
import { isChannel } from './replies';
import { type LinkEntry, linkRequest, loadLinks, startScan } from './switchLinks';

/** ms until two switches that scan have found each other */
const SCAN_TIME = 2000;

const macOf = (device: DeviceRecord) => rootExtraOf(device).mac_bt;

/** The other switches of the house that may be linked with a switch. */
const partnersOf = (device: DeviceRecord) =>
  canLink(device, 'switches') && macOf(device)
    ? onePerDevice(
        currentDevices().filter(
          (one) =>
            one.root_id !== device.root_id &&
            canLink(one, 'switches') &&
            mayStoreLinks(one, DEVICE_LINKS),
        ),
      )
    : [];

/** The target is a switch that was reset and set up again. */
interface ResetSwitch extends JobTarget {
  /** Ids of the channels whose links were deleted in order to create them again: the partner's, and the target's. */
  lost?: readonly (readonly [Id, Id])[];
}

/**
 * Links a switch that was reset with the same switches as before. They still have the links, but only control it and no
 * longer follow it.
 */
export const restoreSwitchLinks: JobType<ResetSwitch> = {
  name: 'restoreSwitchLinks',
  key: ({ deviceId }) => `switch links ${deviceId}`,
  async run({ data, save }) {
    const device = findTarget(data);
    if (!device) return;
    let lost = data.lost ?? [];
    const own = await loadLinks(device);
    for (const partner of partnersOf(device)) {
      const isLost = ({ mac, act1, act2 }: LinkEntry) =>
        equalVal(mac, macOf(device)) &&
        !own.some(
          (link) =>
            equalVal(link.mac, macOf(partner)) &&
            equalVal(link.act1 ?? act2, act2) &&
            equalVal(link.act2, act1 ?? link.act2),
        );
      // A partner that doesn't respond keeps its links.
      for (const link of (await loadLinks(partner).catch(orElse([]))).filter(isLost)) {
        const channel = getChannels(device).find(isChannel(link.act2));
        const other = getChannels(partner).find(isChannel(link.act1));
        if (!channel || !other) continue;
        lost = [...lost, [other.id, channel.id]];
        await save({ lost });
        // Otherwise, the partner would store the link twice.
        const command = SwitchCmdNew.sendDeleteLinkDeviceSwitch(partner, link.id);
        await requestOrThrow({ device: partner, command });
      }
    }
    for (const ids of lost) {
      const [other, channel] = ids.map(getDeviceById);
      if (!other || !channel) continue;
      const request = linkRequest(other, channel);
      if (await request.isDone()) continue;
      startScan(other, channel);
      await sleep(SCAN_TIME);
      await requestOrThrow(request).catch(keepTrying);
    }
    if (lost.length > 0) getListLinkedFromDevice();
  },
  title: () => undefined,
};

/** Call this after a switch was set up again, as soon as it responds. */
export async function restoreSwitchLinksOf(device: DeviceRecord) {
  if (partnersOf(device).length > 0) await addJob(restoreSwitchLinks, targetOf(device));
}
