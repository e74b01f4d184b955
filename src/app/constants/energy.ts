/** `data_extra.reversal_elmeter` of a switch channel that an electric meter leads in balance mode */
export const KEY_SWITCH_CONNECT_WITH_ATM = 1;
