export const lo = {};
