import { ARRAY_TYPE_FREESHIP } from '../../app/constants/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { amountOf, dong, isPercent, wholeNumber } from '../../store/prices';
import type { StoreVoucher } from '../../store/records';

const discountOf = ({ amount, max_discount }: StoreVoucher) => ({
  percent: amountOf(amount),
  amount: dong(amount),
  max: dong(max_discount),
});

/** Describes a voucher's discount in lists, including the limit, even if the limit is "0". */
export function getTextDiscountVoucher(voucher: StoreVoucher): string {
  const isLimited = !Number.isNaN(wholeNumber(voucher.max_discount));
  const ofPercent = isLimited ? 'vouchers.percent' : 'vouchers.percentOfAll';
  return translate(isPercent(voucher) ? ofPercent : 'vouchers.amount', discountOf(voucher));
}

const GREETINGS: Record<'order' | 'shipping', Record<'limited' | 'percent' | 'amount', TextKey>> = {
  order: {
    limited: 'vouchers.gotPercentMax',
    percent: 'vouchers.gotPercent',
    amount: 'vouchers.gotAmount',
  },
  shipping: {
    limited: 'vouchers.gotShippingPercentMax',
    percent: 'vouchers.gotShippingPercent',
    amount: 'vouchers.gotShippingAmount',
  },
};

/** Message shown when the user taps "Use" on a voucher that is valid for all products. */
export function getTextFlashMessage(voucher: StoreVoucher): string {
  const greetings =
    GREETINGS[ARRAY_TYPE_FREESHIP.includes(voucher.discount_type) ? 'shipping' : 'order'];
  const limit = amountOf(voucher.max_discount) > 0 ? 'limited' : 'percent';
  const greeting = greetings[isPercent(voucher) ? limit : 'amount'];
  return `${translate(greeting, discountOf(voucher))}\n${translate('vouchers.chooseProduct')}`;
}
