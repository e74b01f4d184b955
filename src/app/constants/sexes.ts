/** `sex` of an account */
export const SEX_FEMALE = '0';
export const SEX_MALE = '1';
