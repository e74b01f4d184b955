/** Kinds of IR and RF remotes, as the `category.id` of their records names them. */
export const CATEGORY_AC = 1;
export const CATEGORY_TV = 2;
export const CATEGORY_CUSTOM_TV = 18;
/** keys of any device, learned one by one */
export const CATEGORY_CUSTOM_USER = 19;
/** an air-conditioner whose codes were learned from its own remote */
export const CATEGORY_CUSTOM_AC = 20;
export const CATEGORY_CUSTOM_RF = 21;

export const POWER_ON = 1;
export const POWER_OFF = 0;

/** `root_extra` of the IR hub that reports what other remotes have set */
export const IR_WIFI_V2_PRO = 'pro';
