/** Which set-up a person comes from when the page of set-up errors opens. */
export const TYPE_QR_GENERATE_WF = 'wifi';
export const TYPE_QR_GENERATE_MESH = 'mesh';
