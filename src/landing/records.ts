import type { Id, Numeric } from '../app/records';

/** A row in the list of landing pages. */
export interface LandingPageEntry {
  id: Id;
  title?: string;
  /** the page's name in its address */
  slug?: string;
  /** 1: people can see it */
  status?: number;
}

/** What lies behind a picture; it is the same for all pictures of a block. */
export interface LandingTarget {
  /** id of a landing page or of a product, or an address */
  target?: Numeric | null;
  /** a `TYPE_ITEM_LANDING_*` */
  target_type?: Numeric | null;
}

export interface LandingProduct {
  text?: string;
  product_id?: Id;
  /** address of its picture */
  image?: string;
  price?: Numeric | null;
  /** HTML */
  des?: string;
}

interface Block<Kind extends string, Data, Item> {
  block_type: Kind;
  /** its place on the page, as that of an item in its block; nothing counts as 0 */
  sort_order?: number | null;
  block_data?: Data | null;
  items?: { sort_order?: number | null; item_data?: Item | null }[] | null;
}

/** `ratio`: width to height, as "16:9" */
export type ImageBlockRecord = Block<
  'image',
  { ratio?: string },
  LandingTarget & { url?: string | (string | null)[] | null }
>;
export type VideoBlockRecord = Block<'video', unknown, { url?: string }>;
/** `layout`: "list", "grid" or "slider" */
export type ProductBlockRecord = Block<
  'product',
  { layout?: string; title?: string },
  LandingProduct
>;
export type LandingBlock = ImageBlockRecord | VideoBlockRecord | ProductBlockRecord;

export interface LandingPageDetail {
  info?: { title?: string } | null;
  blocks?: LandingBlock[] | null;
}
