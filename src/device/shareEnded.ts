import { showAlert } from '../app/alert';
import type { Effect } from '../app/store';
import { translate } from '../app/texts/translate';
import { fetchListRoom } from './loading';

/** Somebody no longer shares a device with the user: he is told, whatever screen is open, and the device goes. */
export const shareEffects: Record<string, Effect> = {
  SET_NOTIFICATION_MODAL_REMOVE_DEVICE: ({ data: { title, device } }, dispatch) => {
    if (!device) return;
    showAlert({ title: translate('notify'), message: title, buttons: [{ text: translate('ok') }] });
    dispatch(fetchListRoom('share ended'));
  },
};
