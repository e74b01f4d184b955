import type { JobType } from '../../app/outbox/job';
import { addJob } from '../../app/outbox/outbox';
import type { DeviceRecord } from '../../app/records';
import type { AfterSetup } from '../../device/family/afterSetup';
import { getRootType } from '../../device/frames/frameKey';
import { SwitchCmdNew } from '../../device/frames/SwitchCmdNew';
import { findTarget, type JobTarget, targetOf } from '../../device/house/loaded';
import { FunctionCustom } from '../../device/kinds/FunctionCustom';
import { currentDevices, getChannels } from '../../device/records/lookup';
import { requestOrThrow } from '../../device/settings/send';
import { actionsOfPress, commandsForPress } from './editing';
import { isInReach, relayedButtonsOf } from './links';
import { linksOf } from './storedLinks';

/** The commands that link a device with a button again. */
function commandsFor(device: DeviceRecord, button: DeviceRecord): string[] {
  const { root_id, battery = 0, version = 0 } = button;
  const channels = getChannels(device);
  const presses = new Set(channels.flatMap((channel) => Object.keys(linksOf(channel, root_id))));
  const links = [...presses].map(Number).flatMap((value) => {
    const actions = actionsOfPress(channels, button, value);
    return commandsForPress(button, value, channels, {}, actions).map(({ command }) => command);
  });
  if (!channels.some((channel) => relayedButtonsOf(channel).includes(root_id))) return links;
  const mac = FunctionCustom.getMacAddressByRootID(root_id);
  return [...links, SwitchCmdNew.addLinkDeviceZelR6(getRootType(device), mac, battery, version)];
}

/** Gateways store the links of the devices behind them, which thus aren't lost. */
const lostLinks = (device: DeviceRecord) =>
  currentDevices()
    .filter((button) => FunctionCustom.isTypeZelWithoutHs(button) && isInReach(device, button))
    .flatMap((button) => commandsFor(device, button));

/** Links a device that was reset with the same scene buttons as before. */
export const restoreButtonLinks: JobType<JobTarget> = {
  name: 'restoreButtonLinks',
  key: ({ deviceId }) => `reset button links ${deviceId}`,
  async run({ data }) {
    const device = findTarget(data);
    if (!device) return;
    for (const command of lostLinks(device)) await requestOrThrow({ device, command });
  },
  title: () => undefined,
};

export const afterSetup = (device: DeviceRecord): AfterSetup | undefined =>
  lostLinks(device).length > 0
    ? { links: (setup) => addJob(restoreButtonLinks, targetOf(setup.device)) }
    : undefined;
