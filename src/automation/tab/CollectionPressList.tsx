import type { ReactElement } from 'react';
import { View } from 'react-native';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { LongList } from '../../components/LongList';
import { PullToRefresh } from '../../components/PullToRefresh';
import { Touch } from '../../components/Touch';
import { colorOf } from '../parts/colorOf';
import type { CollectionRecord } from '../records';
import { pressCollection } from '../run';
import { CollectionRow } from './CollectionRow';
import { useOpening } from './useOpening';

interface CollectionPressListProps {
  empty: ReactElement;
  footer: ReactElement;
  onRefresh: () => void;
}

/** The scenes of the house. Everybody may run them; those who may change the house edit them too. */
export function CollectionPressList({ empty, footer, onRefresh }: CollectionPressListProps) {
  const collections = useAppSelector((state) => state.collection.collectionBase);
  const { open } = useOpening();
  return (
    <LongList
      data={collections ?? []}
      keyExtractor={({ id }) => String(id)}
      refreshControl={<PullToRefresh refreshing={false} onRefresh={onRefresh} />}
      contentContainerStyle={{ padding: space.l }}
      ItemSeparatorComponent={Gap}
      ListEmptyComponent={empty}
      ListFooterComponent={footer}
      renderItem={({ item, index }) => (
        <CollectionRow
          collection={item}
          color={colorOf(item, index)}
          onPress={() => open(item)}
          right={<RunButton collection={item} />}
        />
      )}
    />
  );
}

export const Gap = () => <View style={{ height: space.s }} />;

function RunButton({ collection }: { collection: CollectionRecord }) {
  const palette = useTheme();
  return (
    <Touch
      aria-label={translate('scene.run', { name: collection.name })}
      onPress={() => pressCollection(collection)}
      style={{ width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' }}
    >
      <IconView
        icon="play-circle-outline"
        iconSize={34}
        iconColor={palette.main}
        iconStyle={{ margin: 0 }}
      />
    </Touch>
  );
}
