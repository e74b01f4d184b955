import { BANNER_LANDING_PAGE, DEVICE_RECEIVE } from '../../app/constants/notices';
import { equalVal } from '../../app/helpers/values';
import { counterOfKind, newestFirst } from '../../app/slices/notices';
import type { BannerItem, SettingState } from '../../app/slices/setting';
import { FunctionCustom } from '../../device/FunctionCustom';

type BannerSources = Pick<
  SettingState,
  'bannerNotify' | 'bannerOnly' | 'bannerOnlyLandingPage' | 'countNotify'
>;

/** Somebody has shared or offered something, or has invited the user, and waits for his answer. */
export const isAnswerAwaited = ({ countNotify }: Pick<SettingState, 'countNotify'>): boolean =>
  [
    countNotify.deviceReceive,
    countNotify.homeNotActive,
    countNotify.homeReceivedTransfers,
    countNotify.inviteJoinThiefTeam,
    countNotify.inviteJoinRfTeam,
  ].some((count) => Number(count) > 0);

const isShown = ({ isHind }: BannerItem) => isHind === false;

/**
 * What the carousel shows: pictures of the maker, notices and landing pages, the newest first. Devices that
 * somebody has shared come before all of them.
 */
export function bannerItems(sources: BannerSources): BannerItem[] {
  const { bannerNotify, bannerOnly, bannerOnlyLandingPage, countNotify } = sources;
  // The counter goes down as the user deals with things; the notice keeps the number it came with.
  const withCount = (item: BannerItem): BannerItem => {
    const counter = counterOfKind[item.type];
    return counter ? { ...item, value: countNotify[counter] } : item;
  };
  const items = newestFirst([
    ...bannerOnly.banners.filter(
      (item) => isShown(item) && FunctionCustom.listTypeBanner(item.type),
    ),
    ...bannerNotify
      .map(withCount)
      .filter(({ type, value }) => !equalVal(value, 0) && FunctionCustom.listTypeBanner(type)),
    ...bannerOnlyLandingPage.banners.filter(
      (item) => isShown(item) && item.type === BANNER_LANDING_PAGE,
    ),
  ]);
  const isSharedDevice = ({ type }: BannerItem) => type === DEVICE_RECEIVE;
  return [...items.filter(isSharedDevice), ...items.filter((item) => !isSharedDevice(item))];
}
