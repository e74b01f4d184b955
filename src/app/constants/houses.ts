/** `is_hostel` of a house whose rooms are rented out */
export const IS_MOTEL = 1;

// `default_room` of a room
/** takes the devices that have no other room */
export const DEFAULT_ROOM = '1';
/** any other; in a house with rented rooms these are the rented ones */
export const MOTEL_ROOM = '0';
