import { useCallback, useEffect, useState } from 'react';
import { FlatList, View } from 'react-native';
import { openAddress } from '../../app/openAddress';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { MenuItem } from '../../components/MenuItem';
import { PullToRefresh } from '../../components/PullToRefresh';
import { RightActionIconLocation } from '../../components/RightActionIconLocation';
import { ScreenFrame } from '../../components/ScreenFrame';
import { deviceOf, mapOf } from '../loginHistory';
import { getHistoryLoginUser, type LoginHistoryEntry } from '../requests';

/** Where and on which phones the account was signed in. */
export function LoginHistoryScreen() {
  const styles = useStyles();
  const [entries, setEntries] = useState<LoginHistoryEntry[]>([]);
  const [isLoading, setLoading] = useState(false);

  const load = useCallback(async () => {
    const user = currentUser();
    if (!user) return;
    setLoading(true);
    // A list that cannot be had leaves the one that shows.
    const reply = await getHistoryLoginUser(user).catch(() => null);
    if (Array.isArray(reply?.data)) setEntries(reply.data);
    setLoading(false);
  }, []);
  useEffect(() => void load(), [load]);

  const last = entries.length - 1;
  return (
    <ScreenFrame title={translate('loginHistory')}>
      <FlatList
        data={entries}
        keyExtractor={(_, index) => String(index)}
        initialNumToRender={50}
        refreshControl={<PullToRefresh refreshing={isLoading} onRefresh={load} />}
        contentContainerStyle={styles.list}
        ItemSeparatorComponent={() => <View style={styles.line} />}
        renderItem={({ item, index }) => {
          const map = mapOf(item);
          return (
            <MenuItem
              icon="clock-outline"
              iconSize={22}
              text={deviceOf(item)}
              numberOfLines={2}
              sub={item.timecreate}
              right={map ? <RightActionIconLocation /> : null}
              onPress={map ? () => openAddress(map) : undefined}
              style={[styles.row, index === 0 && styles.first, index === last && styles.last]}
            />
          );
        }}
      />
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  list: { padding: space.l },
  row: { minHeight: 56, backgroundColor: palette.item },
  first: { borderTopLeftRadius: radius.l, borderTopRightRadius: radius.l },
  last: { borderBottomLeftRadius: radius.l, borderBottomRightRadius: radius.l },
  line: { height: 1, backgroundColor: palette.border },
}));
