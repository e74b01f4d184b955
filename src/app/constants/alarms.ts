/** `TYPE` with which the alarm editor begins a new alarm */
export const TYPE_ADD_ALARM = 'add';
export const TYPE_UPDATE_ALARM = 'update';
