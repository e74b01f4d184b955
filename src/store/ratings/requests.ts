import { isTextEmpty } from '../../app/helpers/values';
import type { Id } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable, TOKEN_EVERY_AGENT } from '../../app/server/urls';

/** The server wants to know how somebody did who has served the user. */
export interface RatingRequest {
  /** of the visit or the sale */
  id: Id;
  /** of this question */
  key_id: Id;
  /** the agency that is rated; not with a technician */
  agency_id?: Id;
}

/** What waits in the start reply: a question, or nothing of use. */
export const ratingRequestOf = (value: unknown): RatingRequest | null =>
  typeof value === 'object' && !isTextEmpty((value as RatingRequest | null)?.id)
    ? (value as RatingRequest)
    : null;

export const getSendRate = (
  { id, key_id }: RatingRequest,
  userId: Id,
  stars: number,
  comment: string,
) =>
  RequestClient.get(ApiUrlTable.urlAddRate(TOKEN_EVERY_AGENT, id, userId, stars, comment, key_id));

export const sendRateAgent = (
  { agency_id = '', key_id }: RatingRequest,
  userId: Id,
  stars: number,
  comment: string,
) =>
  RequestClient.get(
    ApiUrlTable.urlRateAgent(TOKEN_EVERY_AGENT, agency_id, userId, stars, comment, key_id),
  );

/** The user does not want to answer. */
export const skipShowRate = ({ key_id }: RatingRequest) =>
  RequestClient.post(ApiUrlTable.urlSkipRate(), { token: TOKEN_EVERY_AGENT, key_id });
