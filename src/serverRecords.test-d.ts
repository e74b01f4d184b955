import type { LoginHistoryEntry } from './account/requests';
import type { TeamInvitation } from './alarm-groups/invitations';
import type { ThiefTeam } from './alarm-groups/thiefTeams';
import type { TimerLoopRecord } from './alarms/loops/records';
import type { AlarmRecord } from './alarms/records';
import type {
  DeviceMetaEntry,
  DeviceRecord,
  HouseRecord,
  RoomRecord,
  UserRecord,
} from './app/records';
import type { Checked } from './app/server/replySchemas';
import type { CollectionRecord } from './automation/records';
import type { ServerRemote } from './device/records/bluetoothRemotes';
import type { DeviceUser } from './device/rights/users';
import type { DeviceOnTimeStat, OnTimeIncrease } from './energy/requests';
import type { SuggestionItem } from './home/slices/suggest';
import type { HomeDeviceSuggestion } from './home/suggestions/requests';
import type { ButtonCollection } from './links/records';
import type { NoticeRecord } from './messaging/notices/slice';
import type { MotelExpense } from './motel/records';
import type { AcBrandEntry, AcOption, TvBrandEntry } from './remotes/records';
import type { ShareListEntry } from './sharing/slices';
import type { CatalogueItem } from './store/catalogue/items';
import type {
  ArticleButton,
  HomeVoucher,
  MarketingPopup,
  Place,
  ProductCode,
  ProductReview,
  Shop,
  StoreAddressInfo,
  StoreArticle,
  StoreBanner,
  StoreCategory,
  StoreHomeData,
  StoreOrder,
  StoreOrderLine,
  StoreProduct,
  StoreVoucher,
  WheelPrize,
} from './store/records';
import type { RewardPost, WarrantyHistoryEntry } from './store-posts/records';
import type { StoreVideo, StoreVideoComment } from './store-videos/records';
import type { CoinTransaction, SpinHistoryEntry } from './store-wallet/requests';

// The compiler checks this file: if code relies on a field of a record, the server's replies must be checked for it.

/** The fields that every record has. Devices and this app add most of the others. */
type Always<T> = {
  [F in keyof T as string extends F ? never : object extends Pick<T, F> ? never : F]: T[F];
};

/** The type of each kind of record in `app/server/replySchemas.ts`. */
interface Records {
  device: Always<DeviceRecord>;
  room: RoomRecord;
  house: HouseRecord;
  user: UserRecord;
  signIn: LoginHistoryEntry;
  scene: Always<CollectionRecord>;
  automation: Always<CollectionRecord>;
  /** The app itself adds `host`. */
  timer: Omit<AlarmRecord, 'host'>;
  loop: TimerLoopRecord;
  notice: NoticeRecord;
  product: StoreProduct;
  variant: ProductCode;
  banner: StoreBanner;
  category: StoreCategory;
  homeVoucher: HomeVoucher;
  storeHome: StoreHomeData;
  voucher: StoreVoucher;
  order: StoreOrder;
  orderLine: StoreOrderLine;
  shop: Shop;
  place: Place;
  item: CatalogueItem;
  share: Always<ShareListEntry>;
  invitation: TeamInvitation;
  alarmGroup: ThiefTeam;
  article: StoreArticle;
  button: ArticleButton;
  video: StoreVideo;
  comment: StoreVideoComment;
  review: ProductReview;
  onTime: DeviceOnTimeStat;
  onTimeIncrease: OnTimeIncrease;
  deviceUser: DeviceUser;
  meta: DeviceMetaEntry;
  suggestion: HomeDeviceSuggestion;
  suggestionHint: SuggestionItem;
  buttonLink: ButtonCollection;
  remoteControl: Always<ServerRemote>;
  acBrand: AcBrandEntry;
  choice: AcOption;
  namedEntry: TvBrandEntry;
  expense: MotelExpense;
  prize: WheelPrize;
  spinResult: SpinHistoryEntry;
  popup: MarketingPopup;
  address: StoreAddressInfo;
  transaction: CoinTransaction;
  rewardPost: RewardPost;
  warranty: WarrantyHistoryEntry;
}

/** Fields that code relies on: those that every record has, and all texts and lists, whose methods it calls. */
type Relied<T> = {
  [F in keyof T as string extends F
    ? never
    : object extends Pick<T, F>
      ? [NonNullable<T[F]>] extends [string] | [readonly unknown[]]
        ? F
        : never
      : F]: T[F];
};
type Unchecked<T, G> = {
  [F in keyof Relied<T> & string]: F extends keyof G ? (G[F] extends T[F] ? never : F) : F;
}[keyof Relied<T> & string];

/** Fields that `replySchemas.ts` neither checks nor adds, e.g. "device.name". */
type Forgotten = {
  [K in keyof Records]: `${K}.${Unchecked<Records[K], Checked<K>>}`;
}[keyof Records];
export type NoneForgotten = Nothing<Forgotten>;
type Nothing<T extends never> = T;
