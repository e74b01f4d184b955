import { IS_SHARED } from '../../app/constants/rewards';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Id, Numeric } from '../../app/records';
import { done, once } from '../../app/server/once';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { myToken } from '../../app/session';
import { translate } from '../../app/texts/translate';
import type { RewardPost, WarrantyDevice, WarrantyHistoryEntry } from '../records';

/** All posts with a kind of gift; "" for every kind. */
export const getListPost = (token_id: string, type_gift: string) =>
  RequestClient.post<RewardPost[] | null>(ApiUrlTable.urlGetListPost(), { token_id, type_gift });

/** fewer posts make the last page */
export const POSTS_A_PAGE = 10;
export const getPageOfPosts = (token_id: string, type_gift: string, page: number) =>
  RequestClient.get<RewardPost[] | null>(ApiUrlTable.urlGetListPost(token_id, type_gift, page));

export const getDeltailPost = (post_id: Id) =>
  RequestClient.post<RewardPost | null>(ApiUrlTable.urlGetDetailPost(), { post_id });

/** Counts that somebody has opened a post. */
export const setViewPost = (post_id: Id) =>
  RequestClient.post(ApiUrlTable.urlSetViewPost(), { post_id });

/** Asks whether the user has shared a post. */
export const checkSharePost = (user_id: Id, post_id: Id) =>
  RequestClient.post(ApiUrlTable.urlCheckSharePost(), { user_id, post_id });

async function isSharedPost(postId: Id) {
  const { data } = await getListPost(myToken(), '');
  const post = data?.find(({ id }) => equalVal(id, postId));
  if (!post) throw translate('noAnswerLookFirst');
  return equalVal(post.is_shared, IS_SHARED);
}

/** Claims a gift. `data_extra` is JSON: which one, and for which device. */
export const postLinkShare = async (
  user_id: Id,
  post_id: Id,
  link: string,
  data_extra: string,
  require_link_share: Numeric,
) =>
  done(
    await once({
      name: ['claim', post_id, data_extra],
      send: () =>
        RequestClient.post(ApiUrlTable.urlAddLinkSharePost(), {
          ...{ user_id, post_id, link },
          ...{ data_extra, require_link_share },
        }),
      // Only posts that nobody has shared yet can be claimed.
      look: () => isSharedPost(post_id),
    }),
  );

/** `in_share_post`: 1 for those that a shared post can help. */
export const getListDeviceWarrantyExpired = (token_id: string, in_share_post: number) =>
  RequestClient.post<WarrantyDevice[] | null>(ApiUrlTable.urlGetListDeviceExtendedWarranty(), {
    token_id,
    in_share_post,
  });

/** The devices whose warranty a shared post can make longer. */
export const fetchDevices = async () =>
  (await getListDeviceWarrantyExpired(myToken(), 1)).data ?? [];

export const getListHistory = (root_id: string, token_id: string) =>
  RequestClient.post<WarrantyHistoryEntry[] | null>(ApiUrlTable.urlGetlistHistoryWarranty(), {
    root_id,
    token_id,
  });

/** The user's own roller doors. */
export const getListSdoor = (token_id: string) =>
  RequestClient.post<DeviceRecord[] | null>(ApiUrlTable.urlGetListSdoor(), { token_id });

/** The cameras that the user has set up by their address. */
export const getListCamRtsp = (token_id: string) =>
  RequestClient.post<unknown[] | null>(ApiUrlTable.urlGetListCamRTSP(), { token_id });
