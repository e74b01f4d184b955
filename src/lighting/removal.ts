import { flashMessageShowError } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { askDevice, hasRefused } from '../device/ask';
import { checkOnline } from '../device/DeviceStatus';
import { changeDataExtra } from '../device/dataExtra';
import { FunctionCustom } from '../device/FunctionCustom';
import type { DeviceRemoval } from '../device/family';
import { SwitchCmd } from '../device/frames/SwitchCmd';
import { getDeviceById } from '../device/lookup';
import { sendCommand } from '../device/mqtt/send';
import { DLedCmd } from './DLedCmd';
import { commandRootOf, indexOfLamp } from './ledNetwork';
import { clearLinkDeviceById } from './slices';
import { linkedChannel } from './switchLink';

const { dispatch, getState } = appStore;

/** ms that a network may take to let go of a lamp */
const PATIENCE = 3000;

/** A lamp first leaves its network, which alone can tell it: otherwise it would go on answering there. */
async function leaveNetwork(lamp: DeviceRecord) {
  const root = commandRootOf(lamp);
  if (!root || !checkOnline(root)) throw translate('deviceDisconnected');
  const command = DLedCmd.getCmdGetDeleteNodeChild(indexOfLamp(lamp), root);
  const answer = await askDevice({ device: root, command, timeout: PATIENCE }).catch(() => {
    throw translate('DriverLed.connectionTimeout');
  });
  if (hasRefused(answer)) throw translate('deviceRefused', { nameDevice: root.name });
}

/** The button that has switched a network becomes an ordinary one again. */
async function freeButton(network: DeviceRecord) {
  const link = getState().dLed.setLinkDevice[network.id];
  const channel = link && linkedChannel(link);
  dispatch(clearLinkDeviceById(network.id));
  if (!channel) return;
  sendCommand(channel, SwitchCmd.getCmdDelLedSwV3(channel, Number(link.btn)));
  try {
    await changeDataExtra(channel, (extra) => {
      extra.led_swv3 = null;
    });
    // Among the suggested devices it is offered again.
    await RequestClient.asUser(ApiUrlTable.urlUpdateDeviceAC(), {
      device_id: channel.id,
      suggest: '1',
    });
  } catch (error) {
    flashMessageShowError(error);
  }
}

export const lampRemoval: DeviceRemoval = {
  release: async (device, { isOwner }) => {
    if (isOwner && FunctionCustom.isDriverLedChild(device)) await leaveNetwork(device);
  },
  afterwards: freeButton,
};

/** A wall switch is gone: the network that one of its buttons has switched forgets the link. */
export function forgetSwitch({ root_id }: DeviceRecord) {
  const links = Object.entries(getState().dLed.setLinkDevice);
  const network = getDeviceById(links.find(([, link]) => link?.id === root_id)?.[0]);
  if (!network) return;
  dispatch(clearLinkDeviceById(network.id));
  sendCommand(network, DLedCmd.getCmdDelLinkLed(network));
}
