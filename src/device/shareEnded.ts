import { showAlert } from '../app/alert';
import type { Effect } from '../app/store';
import { translate } from '../app/texts/translate';
import { fetchListRoom } from './loading';
import { getDeviceById } from './lookup';

// Somebody no longer shares a device with the user. The broker tells it, whose login all apps share: only when
// the server has sent the house without the device it is true.

/** What the user is to be told, and of which device, by its id. */
const ended = new Map<string, string>();

export const shareEffects: Record<string, Effect> = {
  SET_NOTIFICATION_MODAL_REMOVE_DEVICE: ({ data: { title, device } }, dispatch) => {
    if (!device || ended.has(device.id)) return;
    ended.set(device.id, title);
    dispatch(fetchListRoom('share ended'));
  },
};

/** The devices have come from the server: tells which are gone, whatever screen is open. */
export function tellEndedShares() {
  for (const [id, message] of ended) {
    if (getDeviceById(id)) continue;
    showAlert({ title: message, buttons: [{ text: translate('ok') }] });
  }
  forgetEndedShares();
}

export const forgetEndedShares = () => ended.clear();
