import {
  KEY_DETAIL_ORDER_EXPRESS,
  KEY_DETAIL_ORDER_STATUS,
  KEY_ORDER_STATUS,
  KEY_VOUCHER,
} from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import type { Feature } from '../feature';
import { DetailOrderExpressScreen } from './orders/DetailOrderExpressScreen';
import { DetailOrderScreen } from './orders/DetailOrderScreen';
import { OrderTabScreen } from './orders/OrderTabScreen';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';
import { VoucherScreen } from './vouchers/VoucherScreen';

const screens = {
  [KEY_ORDER_STATUS]: { component: () => OrderTabScreen },
  [KEY_DETAIL_ORDER_STATUS]: { component: () => DetailOrderScreen },
  [KEY_DETAIL_ORDER_EXPRESS]: { component: () => DetailOrderExpressScreen },
  [KEY_VOUCHER]: { component: () => VoucherScreen },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

export const storePurchases = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens,
} satisfies Feature;
