import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react';
import { FlatList, View } from 'react-native';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { AppButton } from '../../components/AppButton';
import { ChoiceRow } from '../../components/ChoiceRow';
import { IconDeviceView } from '../../components/IconDeviceView';
import { Message } from '../../components/Message';
import { PullToRefresh } from '../../components/PullToRefresh';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { AppActionSheet } from '../../components/sheets/AppActionSheet';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { DeviceStatus } from '../../device/DeviceStatus';
import type { ShareListEntry } from '../slices';

/** Nobody has asked these devices whether they are there; they are drawn as if. */
const status = DeviceStatus.DEVICE_ONLINE_LAST_VER_ESP;

/** One device may be shared with several people. */
const keyOf = ({ id, user_phone, user_email }: ShareListEntry) =>
  `${id}_${user_phone || user_email}`;

interface ShareAction {
  text: string;
  run: (entries: ShareListEntry[]) => Promise<void> | void;
}

interface ShareListProps {
  entries: readonly ShareListEntry[];
  load: () => Promise<void>;
  /** what stands under the name of a device */
  subOf: (entry: ShareListEntry) => string;
  emptyText: string;
  /** what can be done with the chosen ones */
  actions: readonly ShareAction[];
  children?: ReactNode;
}

/** Shared devices, of which some are chosen to do something with them. */
export function ShareList({ entries, load, subOf, emptyText, actions, children }: ShareListProps) {
  const styles = useStyles();
  const sheet = useRef<SheetHandle>(null);
  const [keys, setKeys] = useState<readonly string[]>([]);
  const [isLoading, setLoading] = useState(true);
  const chosen = entries.filter((entry) => keys.includes(keyOf(entry)));
  const isAll = chosen.length === entries.length;

  const reload = useCallback(() => {
    setLoading(true);
    load()
      .catch(flashMessageShowError)
      .finally(() => setLoading(false));
  }, [load]);
  useEffect(reload, [reload]);

  const toggle = (key: string) =>
    setKeys(keys.includes(key) ? keys.filter((other) => other !== key) : [...keys, key]);
  const openActions = () =>
    chosen.length > 0
      ? sheet.current?.open()
      : flashMessageShowWarning(translate('noDeviceSelect'));

  if (entries.length === 0)
    return isLoading ? null : <Message picture={ImageRegistry.noData} text={emptyText} />;
  return (
    <View style={styles.page}>
      <FlatList
        data={entries}
        keyExtractor={keyOf}
        ListHeaderComponent={
          <ChoiceRow
            role="checkbox"
            isChosen={isAll}
            text={translate('selectAll')}
            onPress={() => setKeys(isAll ? [] : entries.map(keyOf))}
          />
        }
        renderItem={({ item: entry }) => (
          <ChoiceRow
            role="checkbox"
            isChosen={keys.includes(keyOf(entry))}
            text={entry.name}
            sub={subOf(entry)}
            onPress={() => toggle(keyOf(entry))}
          >
            <IconDeviceView device={{ ...entry, status }} size={28} />
          </ChoiceRow>
        )}
        refreshControl={<PullToRefresh refreshing={isLoading} onRefresh={reload} />}
        style={styles.list}
        contentContainerStyle={styles.card}
      />
      <AppButton text={translate('selectText')} onPress={openActions} style={styles.button} />
      <AppActionSheet
        ref={sheet}
        title={translate('select')}
        options={[...actions, { text: translate('cancel') }]}
        cancelButtonIndex={actions.length}
        onSelect={(index) => actions[index]?.run(chosen)}
      />
      {children}
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { flex: 1 },
  list: { flex: 1, marginTop: space.l },
  card: { marginHorizontal: space.l, borderRadius: radius.m, backgroundColor: palette.item },
  button: { margin: space.l, marginTop: space.s },
}));
