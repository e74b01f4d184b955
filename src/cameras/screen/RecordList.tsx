import { useState } from 'react';
import { View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { LoadingViewSmall } from '../../components/LoadingViewSmall';
import { LongList } from '../../components/LongList';
import { PullToRefresh } from '../../components/PullToRefresh';
import { TextButton } from '../../components/TextButton';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import type { CameraRecordingEntry } from '../../platform/cameraSdk/types';
import { ListDayPicker } from './ListDayPicker';
import type { CameraScreenState } from './useControlLogic';

/** What the camera has recorded on a day. */
export function RecordList({ screen }: { screen: CameraScreenState }) {
  const palette = useTheme();
  const styles = useStyles();
  const [isFilterVideoAlarm, setFilterVideoAlarm] = useState(false);
  const records = screen.listRecord ?? [];
  const shown = isFilterVideoAlarm ? records.filter(({ isAlarm }) => isAlarm) : records;
  return (
    <View style={styles.section}>
      <View style={styles.row}>
        <TextView text={translate('camera.historyRecord')} role="heading" style={styles.title} />
        <ListDayPicker value={screen.day} onChange={screen.requestRecordVideoByFile} />
      </View>
      <TextButton
        role="checkbox"
        aria-checked={isFilterVideoAlarm}
        icon={isFilterVideoAlarm ? 'checkbox-marked' : 'checkbox-blank-outline'}
        iconColor={isFilterVideoAlarm ? palette.main : undefined}
        text={translate('camera.recordVideoAlarm')}
        onPress={() => setFilterVideoAlarm(!isFilterVideoAlarm)}
      />
      <LongList
        data={shown}
        keyExtractor={({ recData }) => String(recData)}
        extraData={[screen.recordRunning, screen.downloads]}
        refreshControl={
          <PullToRefresh
            refreshing={screen.isLoadingFileRecord}
            onRefresh={() => screen.requestRecordVideoByFile()}
          />
        }
        ListEmptyComponent={
          screen.isLoadingFileRecord ? (
            <LoadingViewSmall style={styles.empty} />
          ) : (
            <TextView text={translate('camera.noRecord')} style={styles.empty} />
          )
        }
        renderItem={({ item }) => <RecordRow screen={screen} entry={item} />}
      />
    </View>
  );
}

interface RecordRowProps {
  screen: CameraScreenState;
  entry: CameraRecordingEntry;
}

function RecordRow({ screen, entry }: RecordRowProps) {
  const palette = useTheme();
  const styles = useStyles();
  const time = `${entry.mFileBeginTime} - ${entry.mFileEndTime}`;
  const isRunning = screen.recordRunning?.entry.recData === entry.recData;
  const download = screen.downloads[entry.recData];
  return (
    <View style={[styles.record, isRunning && { backgroundColor: palette.itemSelected }]}>
      <Touch
        aria-label={translate('camera.playRecord', { time })}
        aria-current={isRunning}
        onPress={() => screen.playRecordVideoByFile(entry)}
        style={styles.play}
      >
        <IconView
          icon={entry.isAlarm ? 'motion-sensor' : 'video-outline'}
          iconSize={22}
          iconColor={entry.isAlarm ? palette.textWarning : palette.icon}
          iconStyle={styles.icon}
        />
        <TextView text={time} style={styles.time} />
      </Touch>
      <Touch
        aria-label={translate('camera.saveRecord', { time })}
        aria-busy={download === 'running'}
        onPress={() => screen.downloadRecordVideoByFile(entry)}
        style={styles.download}
      >
        {download === 'running' ? (
          <LoadingViewSmall />
        ) : (
          <IconView
            icon={download ? 'check' : 'download'}
            iconSize={22}
            iconColor={palette.main}
            iconStyle={styles.icon}
          />
        )}
      </Touch>
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  section: { flex: 1, alignSelf: 'stretch' },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { flexShrink: 1, fontSize: fontSize.subtitle, fontWeight: fontWeight.bold },
  record: {
    flexDirection: 'row',
    alignItems: 'center',
    marginBottom: space.s,
    borderRadius: radius.m,
    backgroundColor: palette.item,
  },
  play: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 52,
    paddingHorizontal: space.l,
  },
  time: { flexShrink: 1, fontSize: fontSize.body, fontVariant: ['tabular-nums'] },
  download: { width: TOUCH + 8, height: 52, alignItems: 'center', justifyContent: 'center' },
  icon: { margin: 0 },
  empty: { padding: space.xl, textAlign: 'center', color: palette.textSubTitle },
}));
