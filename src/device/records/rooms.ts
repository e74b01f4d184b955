import type { RoomRecord } from '../../app/records';
import { appStore, useAppSelector } from '../../app/store';

/** The rooms of the current house with their devices; null until they are loaded. */
export const currentRooms = (): RoomRecord[] | null => appStore.getState().room.room;

/** The same for components, which render again after every report of a device. */
export const useLiveRooms = () => useAppSelector((state) => state.room.room);
