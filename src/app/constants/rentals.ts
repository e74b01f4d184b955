// What tenants pay for (`expense_id` of a cost)
export const EXPENSE_ROOM = 1;
export const EXPENSE_WATER = 3;
/** something that the landlord has named himself */
export const EXPENSE_OTHER = 99;

/** `status` of a monthly bill that nobody has paid yet */
export const STATUS_NOT_PAYMENT_ORDER = 0;
/** `id` of the bill that is an estimate, because its month is not over */
export const ID_CURRENT_ORDER = 0;

/** the day of the month that stands for its end, however long the month is */
export const MONTH_END = '32';

// what the form of one room can set for all rooms of the house
export const KEY_TYPE_SYNC_ELECTRIC = 'electric';
export const KEY_TYPE_SYNC_CLOSE_DATE = 'closeDate';
export const KEY_TYPE_SYNC_PAYMENT_DATE = 'paymentDate';
export const KEY_TYPE_SYNC_EXTRA = 'extra';
