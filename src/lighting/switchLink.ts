import { flashMessageShowError } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { askDevice } from '../device/ask';
import { extraOf } from '../device/extraOf';
import { SwitchCmd } from '../device/frames/SwitchCmd';
import { getDeviceListByRootID } from '../device/lookup';
import { DLedCmd } from './DLedCmd';
import { setLinkDevice } from './slices';

// What can be done with the link between a LED network and a button of a wall switch.
export const LINK_WORKS = 1;
export const LINK_RESTS = 2;
export const LINK_ENDS = 3;

const { dispatch } = appStore;

export const linkedChannel = (link: { id: string; btn: Numeric }): DeviceRecord | undefined =>
  getDeviceListByRootID(link.id).find(({ index_in_root }) => equalVal(index_in_root, link.btn));

/** Both the lamps and the switch keep the link: each is told, and has to agree. */
const tellHalf = (device: DeviceRecord, command: string): Promise<boolean> =>
  askDevice({ device, command }).then(
    ({ result }) => result === undefined || equalVal(result, 1),
    () => false,
  );

/**
 * Links a LED network with a button of a wall switch, lets the link rest or ends it. True when both have
 * agreed.
 */
export async function changeStatusLinkDriverLed(
  action: number,
  led: DeviceRecord,
  link: { id: string; btn: Numeric },
): Promise<boolean> {
  const channel = linkedChannel(link);

  if (action === LINK_ENDS) {
    const isDone = await Promise.all([
      tellHalf(led, DLedCmd.getCmdDelLinkLed(led)),
      // The switch may have left the house.
      !channel || tellHalf(channel, SwitchCmd.getCmdDelLedSwV3(channel, Number(link.btn))),
    ]);
    if (isDone[0]) dispatch(setLinkDevice(led.id, null));
    return isDone.every(Boolean);
  }
  if (!channel) {
    flashMessageShowError(translate('DriverLed.notFoundSwitchDevice'));
    return false;
  }
  const { uuid, netkey = '' } = extraOf(led);
  const isDone = await Promise.all([
    tellHalf(led, DLedCmd.getCmdAddLinkLed(led, link.btn, action, link.id)),
    tellHalf(
      channel,
      SwitchCmd.getCmdSetLedSwV3(
        channel,
        Number(link.btn),
        action,
        uuid as Numeric,
        String(netkey),
      ),
    ),
  ]);
  if (isDone[0]) dispatch(setLinkDevice(led.id, { ...link, en: action }));
  return isDone.every(Boolean);
}

export const linkWithSwitch = (led: DeviceRecord, { root_id, index_in_root }: DeviceRecord) =>
  changeStatusLinkDriverLed(LINK_WORKS, led, { id: root_id, btn: Number(index_in_root) });
