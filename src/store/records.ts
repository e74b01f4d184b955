import type { Id, Numeric } from '../app/records';

/** A variant of a product: what is really bought. */
export interface ProductCode {
  code: string;
  name_code: string;
  /** list price; what is paid is `price_sale` */
  price: Numeric;
  price_sale: Numeric;
  image?: string;
}

export interface StoreProduct {
  id: Id;
  name_products?: string;
  /** the name, in some replies */
  product_name?: string;
  images?: string[] | string;
  /** the first one is preselected */
  product_code?: ProductCode[];
  /** a `SALE_*`; without it the product is on sale */
  sale_status?: Numeric;
  agency_id?: Id;
  agency_name?: string;
  agency_avatar?: string;
  province_name?: string;
  sold?: Numeric;
  /** HTML */
  description?: string;
  youtube?: string;
  /** of products in posts, which come without variants */
  price?: Numeric;
  price_min?: Numeric;
}

export const SALE_ON = '1';
export const SALE_SOON = '2';
export const SALE_SOLD_OUT = '3';
export const SALE_ENDED = '4';

/** Who sells a product, or serves an order. */
export interface Shop {
  id: Id;
  name?: string;
  avatar?: string;
  address?: string;
  province_name?: string;
}

export interface CartLine {
  codeSelect: ProductCode;
  num: number;
  /** it will be paid with the next order */
  isSelect: boolean;
  product: { id: Id; name_products: string };
  agency: Shop;
  /** what it cost when it was put into the cart, if it costs something else now */
  priceBefore?: Numeric;
}

export interface CoinBalance {
  frozen_balance?: number;
  /** what can be spent */
  coin_balance?: number;
  total_balance?: number;
}

/** A segment of the lucky wheel. */
export interface WheelPrize {
  color: string;
  /** stands in the segment */
  image: string;
  /** is shown to who has won it */
  image2: string;
  /** coins; 0 wins nothing */
  value: Numeric;
}

export interface StoreVoucher {
  id: Id;
  name?: string;
  /** address of its picture; the front page lays it on the goods that the voucher is for */
  banner_image?: string;
  discount_code?: string;
  /** a `DISCOUNT_*` */
  discount_type: string;
  amount_type: string;
  amount: Numeric;
  max_discount?: Numeric | null;
  minimum_order?: Numeric | null;
  /** variants that it is for; without it the whole order */
  product_codes?: string[];
  /** "1": for any product */
  product_all?: Numeric;
  /** shown as it comes */
  end_date?: string;
}

/** A line of an order that is not placed yet, as the server reckons with it. */
export interface EstimateProduct {
  /** of the variant */
  id: string;
  num: number;
  price: Numeric;
  /** the shop */
  agent_id: Id;
}

/** What the server makes of it. */
export interface OrderEstimate {
  /** which of the chosen vouchers can be used */
  vouchers?: { voucher_order_apply?: { id: Id }[] | null } | null;
}

/** A voucher of the front page, with the products that it is for: "ALL", or ids with commas between them. */
export interface HomeVoucher extends StoreVoucher {
  product_ids?: string;
}

/** A variant that was ordered. */
export interface StoreOrderLine {
  /** code of the variant */
  product_id: string;
  name?: string;
  name_code?: string;
  image?: string;
  price: Numeric;
  num: Numeric;
  /** "0" can be rated, "1" has been */
  rating_status?: Numeric;
}

/** What the user has ordered of one shop. */
export interface StoreOrder {
  id: Id;
  /** an `ORDER_STATUS_*` */
  status: Numeric;
  agent_name?: string;
  agent_avatar?: string;
  products?: StoreOrderLine[] | null;
  price_total_received: Numeric;
  /** coins and vouchers that were used */
  num_coin?: Numeric | null;
  discount_code?: { discount_code: string }[] | null;
  shipping_cost?: Numeric | null;
  // who gets it
  name?: string | null;
  phone?: string | null;
  address?: string | null;
  note?: string | null;
  /** address of the carrier's page about the parcel */
  link_express?: string | null;
}

/** Anything of the store that leads somewhere when it is tapped. */
export interface StoreBanner {
  id: Id;
  /** a `TYPE_STORE_*` */
  type_data: string;
  /** id or address of what it leads to */
  data: Numeric;
  image?: string;
  /** the label of a menu button */
  title_data?: string;
  /** "1" marks the lucky wheel */
  position?: Numeric;
}

/** A campaign that opens by itself above a screen. */
export interface MarketingPopup extends Omit<StoreBanner, 'image'> {
  /** the screen that it is for */
  display_location: string;
  /** addresses of its pictures */
  image?: string[];
}

export interface StoreCategory {
  id?: Id;
  name_category: string;
  products?: StoreProduct[];
}

/** All sections of the store's front page. */
export interface StoreHomeData {
  categorys: StoreCategory[];
  productSuggests: StoreProduct[];
  bannerHeader?: StoreBanner[] | null;
  banners?: StoreBanner[] | null;
  page?: StoreBanner[] | null;
  /** columns of menu buttons */
  buttonMenus?: StoreBanner[][] | null;
  /** what cards of products show beforehand */
  vouchers?: HomeVoucher[] | null;
  youtube?: { data: string[] } | null;
  youtube_share?: string | null;
}

/** What a buyer wants to tell one shop. */
export interface CartNote {
  note: string;
  /** somebody shall come and install it */
  setup: boolean;
}

/** A province, a district or a ward. */
export interface Place {
  id: Id;
  name: string;
}

/** Who gets what the user orders, and where. */
export interface StoreAddressInfo {
  user_id?: Id;
  name: string;
  phone: string;
  /** house and street */
  address: string;
  province_id: Id;
  province_name: string;
  district_id: Id;
  district_name: string;
  /** a few districts have no wards: both are empty */
  ward_id: Id;
  ward_name: string;
}

/** A button below an article. */
export interface ArticleButton {
  title: string;
  /** a `TYPE_STORE_*` */
  type_data: string;
  /** id or address of what it leads to */
  data: Numeric;
}

/** An article of the store, which pays for being shared. */
export interface StoreArticle {
  id: Id;
  article_name: string;
  /** addresses of its pictures */
  image?: string[] | null;
  /** "spin", "coin" or "voucher" */
  award?: string | null;
  /** how many spins */
  award_value?: Numeric | null;
  /** "1" when the user has shared it, "0" while he can */
  is_share: Numeric;
  /** HTML */
  content?: string | null;
  /** what is shared */
  content_no_tag?: string | null;
  created_at?: string;
  buttons?: ArticleButton[] | null;
  products?: StoreProduct[] | null;
}

/** A message of the store to one user. */
export interface StoreNoticeRecord {
  id: Id;
  title: string;
  content: string;
  timecreate: string;
  isread: Numeric;
  /** JSON: what it is about */
  data_notify?: string;
}

export interface ProductReview {
  user_id: Id;
  user_name: string;
  user_avatar?: string;
  /** stars */
  rate: Numeric;
  content?: string;
  /** addresses of pictures and videos */
  images?: string[];
  created_at: string;
}

export interface ReviewStatistics {
  total_with_images?: number;
  /** how many reviews there are by their stars */
  rating_distribution?: Record<string, number>;
}

export interface ReviewSummary {
  total: Numeric;
  statistics?: ReviewStatistics;
  feedbacks?: ProductReview[];
}

export const nameOf = ({ product_name, name_products }: StoreProduct): string =>
  product_name || name_products || '';

export const picturesOf = ({ images }: StoreProduct): string[] =>
  Array.isArray(images) ? images : images ? [images] : [];

export const shopOf = (product: StoreProduct): Shop => ({
  id: product.agency_id ?? '',
  name: product.agency_name,
  avatar: product.agency_avatar,
  address: product.province_name,
});
