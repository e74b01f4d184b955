/** With SLOW_NETWORK=1, all that a phone receives over the network takes longer. */
export const isNetworkSlow = !!process.env.SLOW_NETWORK;

/** ms by which each reply of the server takes longer */
export const SERVER_DELAY = isNetworkSlow ? 1500 : 0;
/** ms */
const MESSAGE_DELAY = 500;

/** Delivers a message of a device. Messages arrive in the order in which they were sent. */
export function deliver(message: () => void) {
  if (isNetworkSlow) setTimeout(message, MESSAGE_DELAY);
  else message();
}
