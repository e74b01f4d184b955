/** `type_data`: what a banner, button or popup of the store leads to */
export const TYPE_STORE_PRODUCT = 'product';
export const TYPE_STORE_ARTICLE = 'article';
export const TYPE_STORE_LINK = 'link';
export const TYPE_STORE_CHAT = 'chat';
export const TYPE_STORE_LANDING_PAGE = 'landing_page';

/** the category of the store's home that holds what it suggests */
export const CATEGORY_SUGGEST = 'suggest';

/** `source` with which the assistant opens in answer to a message of the store */
export const KEY_SOURCE_FROM_RECEIVE_MESSAGE = 'receiveMessage';
