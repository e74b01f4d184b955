import type { Id, Numeric } from '../app/records';

/** A short video of a shop. */
export interface StoreVideo {
  id: Id;
  likes?: Numeric;
  /** the user likes it */
  is_like?: boolean;
  /** how many comments it has, and how often it was shared, when it came */
  comments?: Numeric;
  shares?: Numeric;
  agency_id?: Id;
  agency_name?: string;
  avatar?: string;
  /** address of its stream */
  hls_url?: string;
  /** address of the whole video in one file; it can be saved when there is one */
  video_url?: string;
  thumbnail_url?: string;
  tags?: { tag: string }[] | null;
  /** what it shows */
  product_id?: Id;
}

/** A comment on a video, or an answer to one. Answers are not answered in turn. */
export interface StoreVideoComment {
  /** "temp_" and the time in ms, until the server has given it one */
  id: Id;
  content: string;
  user?: { id?: Id; name?: string; avatar?: string };
  /** stand here in some replies, in place of `user` */
  user_id?: Id;
  user_name?: string;
  avatar?: string;
  created_at: string;
  /** what it answers; `STORE_COMMENT_PARENT` for a comment on the video itself */
  parent_id: Id;
  /** how many answers there are */
  reply_count?: number;
  /** those that were loaded */
  reply_comments?: StoreVideoComment[];
  video_id?: Id;
  is_sending?: boolean;
}

/** The comments of a video that were loaded, and the last page of them. */
export interface VideoComments {
  comments: StoreVideoComment[];
  pageRef: number;
}
