import { showAlert } from '../app/alert';
import type { DeviceRecord } from '../app/records';
import { myToken } from '../app/session';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { fetchListRoom } from './loading';
import { hiddenDevice } from './requests';
import { orderDevice } from './settings';

const show = (device: DeviceRecord, isShown: boolean) =>
  hiddenDevice(myToken(), device.root_id, isShown ? 0 : 1);

/**
 * Lets a sensor use its relay itself, or leaves it alone as a switch of the house, which then shows it. Rejects
 * with a text for the person.
 */
export async function changeRelayRole(sensor: DeviceRecord, isShown: boolean, command: string) {
  await show(sensor, isShown);
  try {
    await orderDevice({ device: sensor, command });
  } catch (error) {
    // The house shows the relay as the sensor uses it.
    await show(sensor, !isShown).catch(() => {});
    throw error;
  } finally {
    appStore.dispatch(fetchListRoom());
  }
  if (isShown)
    showAlert({ title: translate('thiefRoleText'), buttons: [{ text: translate('ok') }] });
}
