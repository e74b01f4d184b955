import { STORE_COMMENT_PARENT } from '../app/constants/store';
import { equalVal } from '../app/helpers/values';
import type { Id } from '../app/records';
import { done, isNewIn, once } from '../app/server/once';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import type { StoreVideo, StoreVideoComment } from '../store/videoRecords';

const now = () => new Date().toISOString();

/** A page of videos, from 1. An empty one is behind the last, as with all lists of videos and comments. */
export const getListStoreVideos = (userId: Id, page: number) =>
  RequestClient.get<StoreVideo[] | null>(ApiUrlTable.urlGetListStoreVideos(userId, page));

export const getInfoVideoById = (userId: Id, videoId: Id) =>
  RequestClient.get<StoreVideo | null>(ApiUrlTable.urlGetVideoById(userId, videoId));

export const getListVideoByTags = (tag: string, page: number, userId: Id) =>
  RequestClient.get<StoreVideo[] | null>(ApiUrlTable.urlGetListVideoByTag(tag, page, userId));

export const likeVideoStore = (user_id: Id, video_id: Id) =>
  RequestClient.post(ApiUrlTable.urlLikeVideo(), { user_id, video_id });

export const UnlikeVideoStore = (user_id: Id, video_id: Id) =>
  RequestClient.post(ApiUrlTable.urlUnlikeVideo(), { user_id, video_id });

/** Nobody tells the app where to a video was shared. */
export const countShareVideo = (user_id: Id, video_id: Id) =>
  RequestClient.post(ApiUrlTable.urlShareVideo(), { user_id, video_id, share_to: 'Unknown' });

interface VideoView {
  user_id: Id;
  video_id: Id;
  /** the user has liked it, or commented on it, while he watched */
  is_like: boolean;
  is_comment: boolean;
  /** whole s */
  watch_time: number;
}
/** Tells how long somebody has watched a video. */
export const countViewVideo = (view: VideoView) =>
  RequestClient.post(ApiUrlTable.urlStatisticVideo(), { ...view, created_at: now() });

/** Tells that somebody looks at the product of a video. */
export const countViewProduct = (user_id: Id, product_id: Id, video_id: Id) =>
  RequestClient.post(ApiUrlTable.urlStatisticViewProduct(), {
    ...{ user_id, product_id, video_id, created_at: now() },
  });

/** Tells which videos somebody has come to or passed over. */
export const sendListVideoSkip = (user_id: Id, ids: readonly Id[]) =>
  RequestClient.post(ApiUrlTable.urlSendListIdVideoSkip(), {
    ...{ created_at: now(), user_id, video_ids: JSON.stringify(ids) },
  });

interface CommentPage {
  comments?: StoreVideoComment[] | null;
}
export const getListVideoComment = (videoId: Id, page: number, userId: Id) =>
  RequestClient.get<CommentPage | null>(ApiUrlTable.urlGetListComment(videoId, page, userId));

/** All answers to a comment: page 0. */
export const getListCommentReply = (commentId: Id, userId: Id) =>
  RequestClient.get<CommentPage | null>(ApiUrlTable.urlGetReplyComment(commentId, 0, userId));

/** Says something once; gives the comment as the server keeps it. `known` are those of before. */
export async function sendComment(
  user_id: Id,
  video_id: Id,
  comment: string,
  parent_id: Id = STORE_COMMENT_PARENT,
  known?: readonly StoreVideoComment[] | null,
): Promise<{ data?: StoreVideoComment }> {
  const list = async () => {
    const isAnswer = !equalVal(parent_id, STORE_COMMENT_PARENT);
    const { data } = await (isAnswer
      ? getListCommentReply(parent_id, user_id)
      : getListVideoComment(video_id, 1, user_id));
    return data?.comments ?? [];
  };
  let kept: StoreVideoComment | undefined;
  const { data = kept } = done(
    await once({
      name: ['comment', video_id, parent_id, comment],
      send: () =>
        RequestClient.post<StoreVideoComment>(ApiUrlTable.urlSendStoreComment(), {
          ...{ user_id, video_id, comment, parent_id },
        }),
      look: isNewIn(known, list, (entry) => {
        const isIt = entry.content === comment && equalVal(entry.user_id, user_id);
        if (isIt) kept = entry;
        return isIt;
      }),
    }),
  );
  return { data };
}

export const deleteComment = (user_id: Id, video_id: Id, comment_id: Id) =>
  RequestClient.post(ApiUrlTable.urlDeleteComment(), { user_id, video_id, comment_id });
