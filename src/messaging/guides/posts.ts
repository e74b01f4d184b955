import { getTimeInterval } from '../../app/helpers/display';
import type { Id, Numeric } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { myToken } from '../../app/session';
import { currentLanguage } from '../../app/texts/translate';
import { writeDay } from '../../app/written';

/** A guide of how to use something. */
export interface HelpPost {
  title: string;
  /** may hold links */
  content: string;
  /** addresses; the first is the main picture */
  images?: (string | { path: string })[] | null;
  /** a link to the video site */
  video?: string | null;
  create_at: string;
  view_count?: Numeric;
  category_name?: string;
}

/** The guides on a subject. */
export const getListNotifyByID = (id: Id) =>
  RequestClient.get<HelpPost[] | null>(ApiUrlTable.urlGetListHowToUseByID(myToken(), id));

export const picturesOf = ({ images }: HelpPost): string[] =>
  (images ?? []).flatMap((image) => (typeof image === 'string' ? image : (image?.path ?? [])));

/** How long ago it was written; that is told in Vietnamese only. */
export const ageOf = ({ create_at }: HelpPost): string =>
  currentLanguage() === 'vi' ? getTimeInterval(create_at) : writeDay(create_at);
