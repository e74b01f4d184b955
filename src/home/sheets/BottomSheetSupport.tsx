import type { Ref } from 'react';
import { openAddress } from '../../app/openAddress';
import { ApiUrlTable } from '../../app/server/urls';
import { translate } from '../../app/texts/translate';
import { AppBottomSheetMenu } from '../../components/sheets/AppBottomSheetMenu';
import type { SheetHandle } from '../../components/sheets/Sheet';
import {
  type AgentInfo,
  feedbackEntry,
  getDataSupport,
  onPressItemSupport,
  shopChatEntry,
} from '../support';

/** The ways to get help; who sold the devices stands there once he is known. */
export function BottomSheetSupport({ ref, agent }: { ref: Ref<SheetHandle>; agent?: AgentInfo }) {
  const items = (agent ? getDataSupport(agent) : [shopChatEntry(), feedbackEntry()]).map(
    (entry) => ({
      title: entry.text,
      icon: entry.icon,
      onPress: () =>
        entry.linkZalo ? openAddress(ApiUrlTable.urlZaloOA()) : onPressItemSupport(entry),
    }),
  );
  return <AppBottomSheetMenu ref={ref} title={translate('support')} items={items} />;
}
