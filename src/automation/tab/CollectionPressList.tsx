import { type ReactElement, type ReactNode, useState } from 'react';
import { type RefreshControlProps, View } from 'react-native';
import { isIpadOrTablet } from '../../app/helpers/phone';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { LoadingViewSmall } from '../../components/LoadingViewSmall';
import { LongList } from '../../components/LongList';
import { Touch } from '../../components/Touch';
import { colorOf } from '../parts/colorOf';
import type { CollectionRecord } from '../records';
import { pressCollection } from '../run';
import { CollectionRow } from './CollectionRow';
import { useOpening } from './useOpening';

interface CollectionPressListProps {
  scenes: CollectionRecord[];
  empty: ReactElement;
  footer: ReactElement;
  refreshControl: ReactElement<RefreshControlProps>;
}

/** The scenes of the house. Everybody may run them; those who may change the house edit them too. */
export function CollectionPressList(props: CollectionPressListProps) {
  const { scenes, empty, footer, refreshControl } = props;
  const { open } = useOpening();
  return (
    <LongList
      data={scenes}
      keyExtractor={({ id }) => String(id)}
      refreshControl={refreshControl}
      numColumns={isIpadOrTablet() ? 2 : 1}
      contentContainerStyle={{ padding: space.l }}
      ItemSeparatorComponent={Gap}
      ListEmptyComponent={empty}
      ListFooterComponent={footer}
      renderItem={({ item, index }) => (
        <Place>
          <CollectionRow
            collection={item}
            color={colorOf(item, index)}
            onPress={() => open(item)}
            right={<RunButton collection={item} />}
          />
        </Place>
      )}
    />
  );
}

/** Tablets have two rows side by side. */
export const Place = ({ children }: { children: ReactNode }) => (
  <View style={isIpadOrTablet() && { flex: 1, paddingHorizontal: space.xs }}>{children}</View>
);
export const Gap = () => <View style={{ height: space.s }} />;

/** ms for which a scene that the server runs shows that it was pressed */
const HEARD = 800;

/** Shows that it was heard; one that the phone runs itself rests until it has ended. */
function RunButton({ collection }: { collection: CollectionRecord }) {
  const palette = useTheme();
  const [isRunning, setRunning] = useState(false);
  const run = async () => {
    setRunning(true);
    const heard = new Promise((later) => setTimeout(later, HEARD));
    await Promise.all([pressCollection(collection), heard]);
    setRunning(false);
  };
  return (
    <Touch
      aria-label={translate('scene.run', { name: collection.name })}
      aria-busy={isRunning}
      onPress={() => !isRunning && void run()}
      style={{ width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' }}
    >
      {isRunning ? (
        <LoadingViewSmall />
      ) : (
        <IconView
          icon="play-circle-outline"
          iconSize={34}
          iconColor={palette.main}
          iconStyle={{ margin: 0 }}
        />
      )}
    </Touch>
  );
}
