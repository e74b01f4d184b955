import { useEffect } from 'react';
import { COLLECTION_AUTO, COLLECTION_BASE, COLLECTION_TIMER } from '../app/constants/collections';
import { KEY_NAME_EDIT_LINK_COLLECTION } from '../app/constants/routes';
import { RootNavigator } from '../app/navigation/RootNavigator';
import type { CollectionRecord } from '../automation/records';
import { EditCollectionAuto } from './EditCollectionAuto';
import { EditCollectionBase } from './EditCollectionBase';
import { EditCollectionTimer } from './EditCollectionTimer';

export interface EditParams {
  /** `COLLECTION_BASE`, `COLLECTION_AUTO`, `COLLECTION_TIMER`, or the sort of a link */
  TYPE: string;
  /** what is changed; none for something new */
  COLLECTION?: CollectionRecord;
  UPDATE_COLLECTION?: boolean;
  /** a gateway keeps it */
  isLAN?: boolean;
  /** what a new scene begins with */
  ACTION?: string;
  /** of a proposed automation, whose steps and conditions are there already */
  nameCollection?: string;
}

const editors: Record<string, (params: EditParams) => React.ReactNode> = {
  [COLLECTION_BASE]: EditCollectionBase,
  [COLLECTION_AUTO]: EditCollectionAuto,
  [COLLECTION_TIMER]: EditCollectionTimer,
};

/** The editor of scenes, automations and timers. Links between devices have one of their own. */
export function EditCollection({ route: { params } }: { route: { params: EditParams } }) {
  const Editor = editors[params.TYPE];
  return Editor ? <Editor {...params} /> : <LinkEditor {...params} />;
}

function LinkEditor(params: EditParams) {
  useEffect(() => RootNavigator.replace(KEY_NAME_EDIT_LINK_COLLECTION, params), [params]);
  return null;
}
