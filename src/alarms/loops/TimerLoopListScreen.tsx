import { useIsFocused } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { ScrollView } from 'react-native';
import { KEY_NAME_TIMER_LOOP_ADD_SCREEN } from '../../app/constants/routes';
import { flashMessageShowError } from '../../app/flash';
import { equalVal, padNumber } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { FloatActionButtonImage } from '../../components/FloatActionButtonImage';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { LoadingView } from '../../components/LoadingView';
import { Message } from '../../components/Message';
import { NotLoaded } from '../../components/NotLoaded';
import { PullToRefresh } from '../../components/PullToRefresh';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { getDeviceById } from '../../device/lookup';
import { timersOf } from '../../device/timers';
import { tellClock } from '../clock';
import { dayText } from '../repeat';
import { getListTimer } from './loops';
import { type LoopTimer, repeatOfLoop } from './records';

interface Params {
  /** told how many there are */
  setAlarmLoopCount?: (count: number) => void;
}

/** Times in which a channel is on and off in turn. */
export const TimerLoopListScreen = ({ route }: DeviceRoute<Params>) => (
  <IfDevice route={route}>{(device) => <Loops {...route.params} device={device} />}</IfDevice>
);

function Loops({ device, setAlarmLoopCount }: Params & { device: DeviceRecord }) {
  const { id } = device;
  const isFocused = useIsFocused();
  const [ofServer, setOfServer] = useState<LoopTimer[]>([]);
  const [isKnown, setKnown] = useState(false);
  const [isLoading, setLoading] = useState(true);
  const ofClocks = useAppSelector((state) => state.alarm.listTimerOffline);

  const load = useCallback(async () => {
    const channel = getDeviceById(id);
    if (!channel) return;
    const clock = timersOf(channel)?.clock?.loops;
    try {
      if (clock) await tellClock(channel, clock.list(channel));
      else setOfServer(await getListTimer(channel));
      setKnown(true);
    } catch (error) {
      flashMessageShowError(error);
    }
    setLoading(false);
  }, [id]);
  useEffect(() => {
    if (isFocused) void load();
  }, [isFocused, load]);

  const loops = [...ofServer, ...ofClocks.filter(({ device_id }) => equalVal(device_id ?? '', id))];
  useEffect(() => {
    if (isKnown) setAlarmLoopCount?.(loops.length);
  }, [isKnown, loops.length, setAlarmLoopCount]);

  const edit = (loop?: LoopTimer) =>
    RootNavigator.navigate(KEY_NAME_TIMER_LOOP_ADD_SCREEN, { device, loop, known: loops });
  return (
    <ScreenFrame title={translate('timerLoop.listTimerLoop')}>
      <ScrollView
        contentContainerStyle={{ flexGrow: 1, padding: space.l, paddingBottom: 96, gap: space.m }}
        refreshControl={<PullToRefresh refreshing={false} onRefresh={() => void load()} />}
      >
        {loops.map((loop) => (
          <ItemViewTimer key={loop.id} loop={loop} onPress={() => edit(loop)} />
        ))}
        {isLoading ? <LoadingView /> : null}
        {loops.length === 0 && !isLoading ? (
          isKnown ? (
            <Message picture={ImageRegistry.noData} text={translate('timerLoop.none')} />
          ) : (
            <NotLoaded onReload={load} />
          )
        ) : null}
      </ScrollView>
      <FloatActionButtonImage aria-label={translate('add')} onPress={() => edit()} />
    </ScreenFrame>
  );
}

/** "08:05": minutes and seconds of seconds, hours and minutes of minutes */
const timeText = (total: number) => `${padNumber(Math.floor(total / 60))}:${padNumber(total % 60)}`;

function ItemViewTimer({ loop, onPress }: { loop: LoopTimer; onPress: () => void }) {
  const styles = useStyles();
  const turns = translate('timerLoop.turns', {
    on: timeText(loop.onTime),
    off: timeText(loop.offTime),
  });
  const window = loop.isForever
    ? translate('timerLoop.modeRunForever')
    : `${timeText(loop.start)} – ${timeText(loop.end)}`;
  return (
    <Touch aria-label={`${turns}, ${window}`} onPress={onPress} style={styles.card}>
      <TextView text={turns} style={styles.turns} />
      <TextView text={window} style={styles.text} />
      {loop.isForever ? null : <TextView text={dayText(repeatOfLoop(loop))} style={styles.text} />}
    </Touch>
  );
}

const useStyles = makeStyles((palette) => ({
  card: {
    alignItems: 'flex-start',
    gap: space.s,
    padding: space.l,
    borderRadius: radius.l,
    backgroundColor: palette.item,
  },
  turns: { fontSize: fontSize.subtitle, fontWeight: fontWeight.bold },
  text: { fontSize: fontSize.body, color: palette.textSubTitle },
}));
