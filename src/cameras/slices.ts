import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, HouseRecord, Id } from '../app/records';
import { currentHouse } from '../app/session';
import { slice } from '../app/slice';
import { getLocalStorage, setLocalStorage } from '../app/storage';
import { appStore, type Effect, useAppSelector } from '../app/store';
import { getAllDeviceByRoom } from '../device/lookup';
import { isCloudCamera } from './info';

export interface MultipleCameraViewSetting {
  /**
   * The cameras in the order in which the person wants to see them. New ones are missing here, removed ones may
   * still be there. Older versions of the app have stored whole records: only their ids count.
   */
  listCamera: readonly { id: Id }[];
}

declare module '../app/store' {
  interface RootState {
    SettingCameraView: MultipleCameraViewSetting;
  }
}

const initial: MultipleCameraViewSetting = { listCamera: [] };

export const SettingCameraViewReducer = slice(initial, {
  SET_LIST_MULTIPLE_VIEW: (_, { list }: { list: readonly { id: Id }[] }) => ({ listCamera: list }),
});

/** each house has an order of its own */
const KEY_SETTING_CAMERA_MULTIPLE_VIEW = 'KEY_SETTING_CAMERA_MULTIPLE_VIEW';
const keyOfHouse = (id: Id) => KEY_SETTING_CAMERA_MULTIPLE_VIEW + id;

/** Records hold passwords: only their ids are kept. */
export const setListMultipleViewCameraReducer = (list: readonly { id: Id }[], houseID?: Id) => ({
  type: 'SET_LIST_MULTIPLE_VIEW',
  list: list.map(({ id }) => ({ id })),
  houseID,
});

export const cameraOrderEffects: Record<string, Effect> = {
  SET_LIST_MULTIPLE_VIEW: ({ list, houseID }) => {
    if (houseID !== undefined) setLocalStorage(keyOfHouse(houseID), { listCamera: list });
  },
};

/** Brings the order back that was made for a house. */
export async function restoreCameraOrder(house: HouseRecord | null) {
  if (!house) return;
  const { id } = house;
  const stored = await getLocalStorage<Partial<MultipleCameraViewSetting>>(keyOfHouse(id));
  // The person may be in another house by now.
  if (equalVal(currentHouse()?.id, id))
    appStore.dispatch(setListMultipleViewCameraReducer(stored?.listCamera ?? []));
}

/** The cameras of the maker's cloud in their order; those without a place come last. */
export function inOrder(cameras: readonly DeviceRecord[], order: readonly { id: Id }[]) {
  const places = new Map(order.map(({ id }, place) => [String(id), place]));
  const placeOf = ({ id }: DeviceRecord) => places.get(String(id)) ?? order.length;
  return [...cameras].sort((a, b) => placeOf(a) - placeOf(b));
}

export function useCamerasInOrder(): DeviceRecord[] {
  const rooms = useAppSelector((state) => state.room.room);
  const order = useAppSelector((state) => state.SettingCameraView.listCamera);
  return inOrder(getAllDeviceByRoom(rooms).filter(isCloudCamera), order);
}
