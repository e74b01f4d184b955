import { type ReactNode, useState } from 'react';
import { FlatList, ImageBackground, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { confirm } from '../../app/alert';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { getBackground } from '../../app/theme/background';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space, TOUCH } from '../../app/theme/tokens';
import { AppBar } from '../../components/AppBar';
import { getIconDeviceByColor } from '../../components/getIconDeviceByColor';
import { IconView } from '../../components/IconView';
import { LoadingViewSmall } from '../../components/LoadingViewSmall';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { getAllDeviceByRoom } from '../../device/lookup';

/** The row that stands for no device at all. */
export const NO_DEVICE = 'idExample';

interface SelectHeaderDeviceProps {
  title: string;
  /** root id of the device that is shown now */
  current?: string | null;
  isOffered: (kind: string) => boolean;
  /** a row above the devices: none of them */
  none?: { name: string; icon: string };
  /** Tells whether it has worked. */
  save: (rootId: string) => Promise<boolean>;
  /** The choice can be tried again when it could not be saved. */
  staysOnFailure?: boolean;
}

/** Chooses the device that stands in one place at the top of the home screen. */
export function SelectHeaderDevice(props: SelectHeaderDeviceProps) {
  const { title, current, isOffered, none, save, staysOnFailure } = props;
  const palette = useTheme();
  const styles = useStyles();
  const insets = useSafeAreaInsets();
  const themeName = useAppSelector((state) => state.theme.name);
  const [devices] = useState(() =>
    getAllDeviceByRoom(appStore.getState().room.room).filter(({ root_type }) =>
      isOffered(root_type),
    ),
  );
  const [selected, setSelected] = useState(current);
  const [isSaving, setSaving] = useState(false);

  const saveChoice = async () => {
    if (!selected || isSaving) return;
    setSaving(true);
    const isSaved = await save(selected);
    setSaving(false);
    if (isSaved || !staysOnFailure) RootNavigator.goBack();
  };
  const leave = async () => {
    const isSure =
      equalVal(selected, current) ||
      (await confirm({
        title: translate('notify'),
        message: translate('notSaveText'),
        ok: translate('exit'),
        cancel: translate('cancel'),
        destructive: true,
      }));
    if (isSure) RootNavigator.goBack();
  };

  const row = (rootId: string, name: string, picture: ReactNode) => {
    const isSelected = equalVal(rootId, selected);
    return (
      <Touch
        role="radio"
        aria-label={name}
        aria-checked={isSelected}
        onPress={() => setSelected(rootId)}
        style={[styles.row, isSelected && styles.selected]}
      >
        <View style={styles.picture}>{picture}</View>
        <TextView text={name} numberOfLines={2} style={styles.name} />
        <IconView
          icon={isSelected ? 'check-circle' : 'checkbox-blank-circle-outline'}
          iconColor={isSelected ? palette.iconDeviceOn : palette.iconDeviceOffline}
          iconStyle={styles.bare}
        />
      </Touch>
    );
  };
  return (
    <ImageBackground
      source={getBackground(themeName)}
      style={styles.screen}
      imageStyle={styles.ground}
    >
      <AppBar
        title={title}
        onBackPress
        onBack={leave}
        right={
          isSaving ? (
            <LoadingViewSmall />
          ) : (
            <Touch disabled={!selected} onPress={saveChoice} style={styles.save}>
              <TextView
                text={translate('save')}
                style={[styles.saveText, !selected && { color: palette.textHind }]}
              />
            </Touch>
          )
        }
      />
      <FlatList<DeviceRecord>
        data={devices}
        keyExtractor={({ id }) => id}
        contentContainerStyle={[styles.list, { paddingBottom: space.l + insets.bottom }]}
        ListHeaderComponent={
          none
            ? row(
                NO_DEVICE,
                none.name,
                <IconView icon={none.icon} iconColor={palette.icon} iconStyle={styles.bare} />,
              )
            : null
        }
        ListEmptyComponent={
          none ? null : (
            <View style={styles.empty}>
              <ImageRegistry.noData width={160} />
              <TextView text={translate('noDeviceFound')} style={styles.emptyText} />
            </View>
          )
        }
        renderItem={({ item }) =>
          row(item.root_id, item.name, getIconDeviceByColor(item, 26, palette.icon))
        }
      />
    </ImageBackground>
  );
}

const useStyles = makeStyles((palette) => ({
  screen: { flex: 1 },
  ground: { width: '100%', height: '100%' },
  save: { minWidth: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
  saveText: { fontSize: fontSize.body, fontWeight: fontWeight.bold, color: palette.main },
  list: { flexGrow: 1, padding: space.l },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 68,
    marginBottom: space.s,
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    borderRadius: radius.l,
    backgroundColor: palette.item,
  },
  selected: { backgroundColor: palette.itemSelected },
  picture: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: palette.bgCategory,
  },
  name: { flex: 1, fontSize: fontSize.body, fontWeight: fontWeight.medium },
  bare: { margin: 0 },
  empty: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.s },
  emptyText: { fontSize: fontSize.body, textAlign: 'center', color: palette.textSubTitle },
}));
