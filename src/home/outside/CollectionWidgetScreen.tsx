import { useCallback, useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { flashMessageShowError } from '../../app/flash';
import { isIpad } from '../../app/helpers/phone';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { getWidgetScenes, setWidgetScenes } from '../../app/phoneWidgets';
import { currentUser } from '../../app/session';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { getDataCollectionBase } from '../../automation/loading';
import { GridView } from '../../components/GridView';
import { Message } from '../../components/Message';
import { PullToRefresh } from '../../components/PullToRefresh';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../components/ScreenFrame';
import { CollectionTile } from '../favourites/CollectionTile';

/** Chooses the scenes that the phone's own home screen shows. */
export function CollectionWidgetScreen() {
  const collections = useAppSelector((state) => state.collection.collectionBase) ?? [];
  const [checked, setChecked] = useState<readonly string[]>([]);
  const [isLoading, setLoading] = useState(false);

  const load = useCallback(async () => {
    setLoading(true);
    await getDataCollectionBase();
    const saved = await getWidgetScenes(currentUser()?.token_id ?? '');
    setChecked(saved.map(({ id }) => String(id)));
    setLoading(false);
  }, []);
  useEffect(() => void load(), [load]);

  const toggle = (id: string) =>
    setChecked(checked.includes(id) ? checked.filter((other) => other !== id) : [...checked, id]);
  const save = async () => {
    const chosen = collections.filter(({ id }) => checked.includes(String(id)));
    try {
      await setWidgetScenes(currentUser()?.token_id ?? '', chosen);
      RootNavigator.popToHome();
    } catch (error) {
      flashMessageShowError(error);
    }
  };
  return (
    <ScreenFrame
      title={`${translate('selectCollection')} Widget`}
      onBack={RootNavigator.popToHome}
      action={{ text: translate('save'), onPress: save }}
    >
      <GridView
        data={collections}
        numColumns={isIpad ? 4 : 2}
        contentContainerStyle={styles.list}
        itemContainStyle={styles.cell}
        refreshControl={<PullToRefresh refreshing={isLoading} onRefresh={load} />}
        ListEmptyComponent={
          isLoading ? null : (
            <Message picture={ImageRegistry.noData} text={translate('noCollection')} />
          )
        }
        renderItemView={({ item, index }) => (
          <CollectionTile
            collection={item}
            index={index}
            isChosen={checked.includes(String(item.id))}
            onPress={() => toggle(String(item.id))}
          />
        )}
      />
    </ScreenFrame>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, padding: space.s },
  cell: { padding: space.xs, alignItems: 'stretch' },
});
