/** Push topics. Phones subscribe them, and the maker's servers send to them. */
export const TOPIC_NOTIFICATION_ALL = 'sovelan_all';
export const TOPIC_NOTIFICATION_USER = (phone: string) => `sovelan_user_${phone}`;
export const TOPIC_NOTIFICATION_USER_ID = (id: string | number) => `sovelan_user_id_${id}`;
export const TOPIC_NOTIFICATION_GROUP = (group: string) => `sovelan_group_${group}`;

/** of the broker, and in its messages: all sorts of devices with a SIM card */
export const TOPIC_SIM = 'swsim';
/** of the broker: devices with a SIM card report themselves there when they leave production */
export const TOPIC_TEST_PRODUCT_SIM = 'test_product_sim';
