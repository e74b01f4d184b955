import { SwitchCmdNew } from '../../device/frames/SwitchCmdNew';
import { getDeviceById } from '../../device/lookup';
import { mayTellSetting } from '../../device/maySet';
import { checkPermission, checkPermissionHouse } from '../../device/rights';
import { tellLink } from '../ask';
import type { SwitchLink } from '../records';

export const nameOf = ({ device1, device2, mac2 }: SwitchLink) =>
  `${device1.name} – ${device2?.name ?? mac2}`;

/** Lets two switches no longer follow each other; false when the person may not, or when they still do. */
export async function endSwitchLink({ id1, device1, device2 }: SwitchLink): Promise<boolean> {
  const isAllowed = [device1, device2].every((device) => !device || checkPermission(device));
  const device = getDeviceById(device1.id) ?? device1;
  if (!checkPermissionHouse() || !isAllowed || !mayTellSetting(device)) return false;
  return tellLink({ device, command: SwitchCmdNew.sendDeleteLinkDeviceSwitch(device, id1) });
}
