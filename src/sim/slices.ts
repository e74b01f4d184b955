import { setField, slice } from '../app/slice';

/** Reply of the mobile network to a USSD code that was sent from a device's SIM card. */
interface NetworkReply {
  rootId: string;
  code: string;
  text: string;
}
const initial = {
  /** kept until the user has read it, even if they left the page in the meantime */
  sms: null as NetworkReply | null,
};
export const settingPhoneSmsReducer = slice(initial, { SET_SMS_CHECK_MONEY: setField('sms') });
export const setSmsCheckMoney = (data: NetworkReply | null) => ({
  type: 'SET_SMS_CHECK_MONEY',
  data,
});

declare module '../app/store' {
  interface RootState {
    phoneSMS: typeof initial;
  }
}
