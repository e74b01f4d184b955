import { flashMessageShowError } from '../../app/flash';
import type { Reply } from '../../app/records';
import { currentHouse, currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { setDeviceIntoHeader, setHeaderDeviceStatus } from '../../device/changes';
import { fetchListRoom } from '../../device/loading';

/** Changes what the house shows at the top of the home screen. The change comes back with the house. */
async function change(request: (token: string, houseId: string | number) => Promise<Reply>) {
  const user = currentUser();
  const house = currentHouse();
  if (!user || !house) return false;
  try {
    await request(user.token_id, house.id);
    appStore.dispatch(fetchListRoom('select aptomat header'));
    return true;
  } catch (error) {
    flashMessageShowError(error);
    return false;
  }
}

/** Puts a device into one of the places (`TYPE_DEVICE_IN_...`). Tells whether the server has taken it. */
export const pinToHeader = (rootId: string, place: string) =>
  change((token, houseId) => setDeviceIntoHeader(token, houseId, rootId, place));

/** The device keeps its place, but is no longer shown. */
export const hideInHeader = (rootId: string) =>
  change((token, houseId) => setHeaderDeviceStatus(token, houseId, rootId, false));
