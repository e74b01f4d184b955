import type { Id, Numeric } from '../app/records';

/** Topics that the app chooses for the devices that it adds. The answers come on the same one with "/ok". */

/** Here the server speaks to a user's apps. */
export const getTopicUserInfo = (userId: Id) => `u/${userId}/info`;

/** An id that comes from outside must not change the topic in which it stands. */
export const isRootId = (text: string): boolean => /^[\w-]+$/.test(text);

const now = () => Math.floor(Date.now() / 1000);

/**
 * Where a device hears commands. Its end tells one set-up from another: the second in which it began, or for
 * LED drivers the key of their network.
 */
export const getTopicSub = (userId: Id, rootId: string, mark: Numeric = now()): string =>
  `u/${userId}/${rootId}/${mark}`;

export const getTopicSubGateway = (userId: Id, houseId: Id, gatewayId: string): string =>
  `u/${userId}/house/${houseId}/gateway/${gatewayId}`;

export const getTopicPubByTopicSub = (topic: string): string => `${topic}/ok`;

export const getTopicPubGatewayChild = (userId: Id, houseId: Id, address: Numeric): string =>
  `u/${userId}/house/${houseId}/vorn/${address}/ok`;

/** The same for a device of this gateway, whose own topic names the user and the house. */
export function replyTopicBehind(gatewayTopic: string, address: Numeric): string {
  const [, userId = '', , houseId = ''] = gatewayTopic.split('/');
  return getTopicPubGatewayChild(userId, houseId, address);
}
