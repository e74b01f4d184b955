import { useCallback, useEffect, useState } from 'react';
import { RefreshControl, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { flashMessageShowError } from '../../app/flash';
import { isIpad } from '../../app/helpers/phone';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { getWidgetScenes, setWidgetScenes } from '../../app/phoneWidgets';
import { currentUser } from '../../app/session';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { getDataCollectionBase } from '../../automation/loading';
import type { CollectionRecord } from '../../automation/records';
import { AppBar } from '../../components/AppBar';
import { AppButton } from '../../components/AppButton';
import { GridView } from '../../components/GridView';
import { IconView } from '../../components/IconView';
import { Message } from '../../components/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { colorOfCollection } from '../favourites/CollectionSuggestItem';
import { getIconCollection } from '../favourites/getIconCollection';

/** Chooses the scenes that the phone's own home screen shows. */
export function CollectionWidgetScreen() {
  const styles = useStyles();
  const palette = useTheme();
  const { bottom } = useSafeAreaInsets();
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
    <View style={[styles.screen, { paddingBottom: bottom }]}>
      <AppBar
        title={`${translate('selectCollection')} Widget`}
        onBackPress
        onBack={RootNavigator.popToHome}
      />
      <GridView
        data={collections}
        numColumns={isIpad ? 4 : 2}
        contentContainerStyle={styles.list}
        itemContainStyle={styles.cell}
        refreshControl={
          <RefreshControl
            refreshing={isLoading}
            onRefresh={load}
            colors={[palette.main]}
            tintColor={palette.main}
          />
        }
        ListEmptyComponent={
          isLoading ? null : (
            <Message picture={ImageRegistry.noData} text={translate('noCollection')} />
          )
        }
        renderItemView={({ item, index }) => (
          <Scene
            scene={item}
            index={index}
            isChecked={checked.includes(String(item.id))}
            onPress={() => toggle(String(item.id))}
          />
        )}
      />
      <AppButton text={translate('save')} onPress={save} style={styles.save} />
    </View>
  );
}

interface SceneProps {
  scene: CollectionRecord;
  index: number;
  isChecked: boolean;
  onPress: () => void;
}

function Scene({ scene, index, isChecked, onPress }: SceneProps) {
  const styles = useStyles();
  const palette = useTheme();
  return (
    <Touch
      role="checkbox"
      aria-checked={isChecked}
      aria-label={scene.name}
      onPress={onPress}
      style={[styles.scene, isChecked && styles.chosen]}
    >
      <View style={styles.head}>
        {getIconCollection(scene.icon, 28, colorOfCollection(scene, index))}
        <IconView
          icon={isChecked ? 'check-circle' : 'checkbox-blank-circle-outline'}
          iconSize={24}
          iconColor={isChecked ? palette.iconDeviceOn : palette.iconDeviceOffline}
          iconStyle={styles.icon}
        />
      </View>
      <TextView text={scene.name} numberOfLines={3} style={styles.name} />
    </Touch>
  );
}

const useStyles = makeStyles((palette) => ({
  screen: { flex: 1, backgroundColor: palette.background },
  list: { flexGrow: 1, padding: space.s },
  cell: { padding: space.xs, alignItems: 'stretch' },
  scene: {
    flex: 1,
    minHeight: 112,
    justifyContent: 'space-between',
    gap: space.m,
    padding: space.m,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: radius.l,
    backgroundColor: palette.item,
  },
  chosen: { borderColor: palette.main, backgroundColor: palette.itemSelected },
  head: { flexDirection: 'row', justifyContent: 'space-between' },
  icon: { margin: 0 },
  name: { fontSize: fontSize.body, fontWeight: fontWeight.bold },
  save: { margin: space.l },
}));
