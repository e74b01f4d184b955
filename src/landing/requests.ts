import { queryOptions } from '@tanstack/react-query';
import { SOURCE_LANDING_APP } from '../app/constants/store';
import { isTextEmpty } from '../app/helpers/values';
import { AppError } from '../app/messages/errors';
import type { Id } from '../app/records';
import { type Params, RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentUser } from '../app/session';
import { translate } from '../app/texts/translate';
import { inOrder } from './blocks/values';
import type { LandingPageDetail, LandingPageEntry } from './records';

/** Sends a request and returns the data. Some replies of these requests contain the status as text. */
async function load<T>(url: string, fields: Params): Promise<T | null> {
  const { status, message, data } = await RequestClient.post<T | null>(url, fields);
  if (String(status) === 'true') return data;
  throw new AppError('refused', message || translate('has_an_error'));
}

export const landingPagesQuery = queryOptions({
  queryKey: ['landingPages'],
  queryFn: async () =>
    (await load<LandingPageEntry[]>(ApiUrlTable.urlGetListLandingPage(), {})) ?? [],
});

export const landingPageQuery = (id: Id | undefined) =>
  queryOptions({
    queryKey: ['landingPage', id],
    async queryFn() {
      if (isTextEmpty(id)) return null;
      const page = await load<LandingPageDetail>(ApiUrlTable.urlGetDetailLandingPage(), {
        id,
        user_id: currentUser()?.id ?? '',
        source: SOURCE_LANDING_APP,
      });
      return { info: page?.info, blocks: inOrder(page?.blocks) };
    },
  });
