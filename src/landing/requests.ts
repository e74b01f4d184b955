import { queryOptions } from '@tanstack/react-query';
import { SOURCE_LANDING_APP } from '../app/constants/store';
import { isTextEmpty } from '../app/helpers/values';
import type { Id, Reply } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentUser } from '../app/session';
import { translate } from '../app/texts/translate';
import { inOrder } from './blocks/values';
import type { LandingPageDetail, LandingPageEntry } from './records';

/** Whether the server accepted the request. Some replies contain the status as text. */
const isAccepted = ({ status }: Reply) => String(status) === 'true';

export const landingPagesQuery = queryOptions({
  queryKey: ['landingPages'],
  async queryFn() {
    const url = ApiUrlTable.urlGetListLandingPage();
    const reply = await RequestClient.post<LandingPageEntry[] | null>(url, {});
    if (!isAccepted(reply)) throw reply.message;
    return reply.data ?? [];
  },
});

export const landingPageQuery = (id: Id | undefined) =>
  queryOptions({
    queryKey: ['landingPage', id],
    async queryFn() {
      if (isTextEmpty(id)) return null;
      const url = ApiUrlTable.urlGetDetailLandingPage();
      const reply = await RequestClient.post<LandingPageDetail | null>(url, {
        id,
        user_id: currentUser()?.id ?? '',
        source: SOURCE_LANDING_APP,
      });
      if (!isAccepted(reply)) throw reply.message || translate('has_an_error');
      return { info: reply.data?.info, blocks: inOrder(reply.data?.blocks) };
    },
  });
