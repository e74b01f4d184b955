import { useEffect, useEffectEvent, useState } from 'react';
import { FlatList, View } from 'react-native';
import { flashMessageShowError } from '../../../app/flash';
import { formatDate } from '../../../app/helpers/dates';
import { capitalizeStr } from '../../../app/helpers/values';
import type { DeviceRecord } from '../../../app/records';
import { translate } from '../../../app/texts/translate';
import { makeStyles, useTheme } from '../../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../../app/theme/tokens';
import { Card } from '../../../components/Card';
import { IconView } from '../../../components/IconView';
import { type DeviceRoute, IfDevice } from '../../../components/IfDevice';
import { LoadingView } from '../../../components/LoadingView';
import { Message } from '../../../components/Message';
import { PullToRefresh } from '../../../components/PullToRefresh';
import { ImageRegistry } from '../../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../../components/ScreenFrame';
import { TextView } from '../../../components/TextView';
import { getUnlockTypeDescriptionTTlock, historyByTypeRivoLock, type LockEvent } from '../history';

/** Who has come through a door, and when. */
export const HistoryTTlockScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(lock) => <History lock={lock} />}</IfDevice>
);

function History({ lock }: { lock: DeviceRecord }) {
  const [events, setEvents] = useState<LockEvent[]>();
  const [isRefreshing, setRefreshing] = useState(false);
  const load = async () => {
    setRefreshing(true);
    await historyByTypeRivoLock(lock).then(setEvents, (error) => {
      flashMessageShowError(error);
      setEvents((known) => known ?? []);
    });
    setRefreshing(false);
  };
  const open = useEffectEvent(load);
  useEffect(() => void open(), []);
  return (
    <ScreenFrame title={`${translate('RIVOLock.history')}: ${lock.name}`}>
      {events ? (
        <FlatList
          data={events}
          keyExtractor={(_, index) => String(index)}
          renderItem={({ item }) => <Row event={item} />}
          contentContainerStyle={list}
          refreshControl={<PullToRefresh refreshing={isRefreshing} onRefresh={load} />}
          ListEmptyComponent={
            <Message picture={ImageRegistry.noData} text={translate('RIVOLock.nothingHappened')} />
          }
        />
      ) : (
        <LoadingView />
      )}
    </ScreenFrame>
  );
}

function titleOf({ content, kind, username }: LockEvent): string {
  if (content) return capitalizeStr(content);
  const by = username && ` ${translate('RIVOLock.by', { name: username })}`;
  return capitalizeStr(translate(getUnlockTypeDescriptionTTlock(kind))) + by;
}

function Row({ event }: { event: LockEvent }) {
  const palette = useTheme();
  const styles = useStyles();
  const { isWarning, isDone, time } = event;
  const isBad = isWarning || !isDone;
  return (
    <Card style={styles.card}>
      <IconView
        icon={isWarning ? 'alert-octagon' : 'lock-smart'}
        iconSize={32}
        iconColor={isBad ? palette.red : palette.main}
      />
      <View style={styles.texts}>
        <TextView
          text={titleOf(event)}
          style={[styles.title, isWarning && { color: palette.red }]}
        />
        <TextView
          text={
            translate('RIVOLock.state') +
            translate(isDone ? 'success' : 'RIVOLock.notDone').toLowerCase()
          }
          style={styles.text}
        />
        <TextView
          text={translate('RIVOLock.time') + (time ? formatDate(time, 'YYYY-MM-DD HH:mm') : '--')}
          style={styles.text}
        />
      </View>
    </Card>
  );
}

const list = { flexGrow: 1, padding: space.l, gap: space.s } as const;
const useStyles = makeStyles((palette) => ({
  card: { flexDirection: 'row', gap: space.s, padding: space.m, borderRadius: radius.l },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: fontSize.body, fontWeight: fontWeight.medium },
  text: { fontSize: fontSize.small, color: palette.textSubTitle },
}));
