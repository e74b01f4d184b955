import { memo } from 'react';
import type { CollectionRecord } from '../../automation/records';
import { pressCollection } from '../../automation/run';
import { CollectionTile } from './CollectionTile';

interface CollectionSuggestItemProps {
  collection: CollectionRecord;
  /** its place in the list */
  index?: number;
}

/** A scene that runs when it is pressed. */
export const CollectionSuggestItem = memo(({ collection, index }: CollectionSuggestItemProps) => (
  <CollectionTile
    collection={collection}
    index={index}
    onPress={() => pressCollection(collection)}
  />
));
