import type { ReactNode } from 'react';
import { View } from 'react-native';
import { KEY_CALENDAR_A_DAY } from '../../app/constants/routes';
import type { SvgDrawing } from '../../app/drawing';
import { getLunarDate } from '../../app/helpers/lunar';
import { formatMoney, isNumeric } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { openDetailApp, requestLocationPermission } from '../../app/permissions';
import type { DeviceRecord, Numeric } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { useToday } from '../../app/useToday';
import { writeDay, writeDayAndMonth } from '../../app/written';
import { IconView } from '../../components/IconView';
import { SVGBackground } from '../../components/pages/SVGBackground';
import { SvgRegistry } from '../../components/pictures/SvgRegistry';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { statusOf } from '../../components/tiles/SwitchView';
import { onPressDevice } from '../../device/control';
import { checkOnline } from '../../device/DeviceStatus';
import { getDeviceListByRootID } from '../../device/lookup';
import { deviceIn } from '../../device/slices/room';
import { isKnown } from '../slices/weather';
import { getWeather } from '../weather';
import { climateTexts, getWeatherBackground, weatherText } from './climate';
import { CARDS_HEIGHT } from './picture';
import { positionOf } from './position';

const pictures = SvgRegistry.Home;

/** Today, and the same day in the lunar calendar, as "(05/11 AL)", unless somebody has turned that off. */
function useDates(): { today: string; lunar?: string } {
  const today = useToday();
  const isShown = useAppSelector(({ setting }) => setting.showLunarDay);
  return { today: writeDay(today), lunar: isShown ? lunarText(today) : undefined };
}

function lunarText(today: Date): string {
  const { day, month } = getLunarDate(today.getDate(), today.getMonth() + 1, today.getFullYear());
  return translate('header.lunarDay', { date: writeDayAndMonth(day, month) });
}

const openCalendar = () => RootNavigator.navigate(KEY_CALENDAR_A_DAY);
const pressing = (device: DeviceRecord | null | undefined) =>
  device ? () => onPressDevice(device) : undefined;

/** The first channel of a device. */
const useChannel = (rootId: string | undefined) =>
  useAppSelector(() => getDeviceListByRootID(rootId)[0]);

interface CardProps {
  picture: SvgDrawing;
  /** of the row's width, as a part of ten */
  share: number;
  children: ReactNode;
}

function Card({ picture, share, children }: CardProps) {
  const styles = useStyles();
  return (
    <SVGBackground
      svgComponent={picture}
      style={[styles.card, { flexGrow: share }]}
      styleComponent={styles.parts}
    >
      {children}
    </SVGBackground>
  );
}

interface LineProps {
  text?: string;
  /** in place of a word */
  icon?: string;
  /** of a figure that stands out */
  size?: number;
  isAtEnd?: boolean;
}

function Line({ text, icon, size, isAtEnd }: LineProps) {
  const styles = useStyles();
  const palette = useTheme();
  if (!text) return null;
  return (
    <View style={[styles.line, isAtEnd && styles.atEnd]}>
      {icon ? (
        <IconView
          icon={icon}
          iconSize={14}
          iconColor={palette.white}
          iconStyle={{ margin: 0, marginLeft: -2 }}
        />
      ) : null}
      <TextView
        text={text}
        numberOfLines={1}
        style={[styles.text, size ? [styles.figure, { fontSize: size }] : null]}
      />
    </View>
  );
}

interface PartProps {
  /** what it says, for screen readers */
  label: string;
  onPress?: () => void;
  children: ReactNode;
}

/** What a card says of one thing. */
function Part({ label, onPress, children }: PartProps) {
  const styles = useStyles();
  if (!onPress) return <View style={styles.part}>{children}</View>;
  return (
    <Touch aria-label={label} onPress={onPress} style={styles.part}>
      {children}
    </Touch>
  );
}

interface LinesProps {
  lines: (string | undefined)[];
  isAtEnd?: boolean;
  /** the card has another part beside it */
  isShared?: boolean;
  onPress?: () => void;
}

/** Three short lines at one end of a card. */
function Lines({ lines, isAtEnd, isShared, onPress }: LinesProps) {
  const [first, second, third] = lines;
  return (
    <Part label={lines.filter(Boolean).join(', ')} onPress={onPress}>
      <Line text={first} size={isShared ? fontSize.small : fontSize.subtitle} isAtEnd={isAtEnd} />
      <Line text={second} isAtEnd={isAtEnd} />
      <Line text={third} isAtEnd={isAtEnd} />
    </Part>
  );
}

/** Where he is has not been told: without that nobody knows his weather. */
function askForWeather() {
  requestLocationPermission((isGranted) => {
    const user = currentUser();
    if (!isGranted) openDetailApp();
    else if (user) getWeather(appStore.dispatch, user);
  });
}

/** The weather outside, or the air in the house when one of its sensors was chosen. */
function Weather({ share, hasDate }: { share: number; hasDate: boolean }) {
  const slot = useAppSelector((state) => state.setting.showHomeThs);
  const weather = useAppSelector((state) => state.weather);
  const language = useAppSelector((state) => state.setting.language);
  const sensor = useChannel(slot.data?.root_id);
  const { today, lunar = today } = useDates();
  const { temperature, humidity } = climateTexts(slot, sensor, weather);
  const place = slot.isShow ? slot.data?.device_name : weatherText(weather, language);
  return (
    <Card picture={pictures[getWeatherBackground(weather.data.weather[0]?.main)]} share={share}>
      <Part
        label={[place, temperature, `${translate('humidity')}: ${humidity}`].join(', ')}
        onPress={slot.isShow ? pressing(sensor) : isKnown(weather) ? undefined : askForWeather}
      >
        <Line text={temperature} size={fontSize.subtitle} />
        <Line text={humidity} icon="water-percent" />
        {hasDate ? (
          <Touch aria-label={lunar} hitSlop={space.s} onPress={openCalendar}>
            <Line text={lunar} />
          </Touch>
        ) : (
          <Line text={place} />
        )}
      </Part>
    </Card>
  );
}

const figure = (value: unknown, unit: string, isMoney?: boolean) =>
  `${isNumeric(value) ? formatMoney(value as Numeric, isMoney) : '--'} ${unit}`;

/** What the house has used this month, as the server counts it. */
function Energy({ isShared }: { isShared: boolean }) {
  const data = useAppSelector((state) => state.setting.showHomeATM.data);
  const breaker = useChannel(data?.root_id);
  const lines = [
    figure(data?.power_of_month, 'kWh'),
    figure(data?.money_of_month, '₫', true),
    data?.device_name,
  ];
  return (
    <Lines lines={lines} isAtEnd={!isShared} isShared={isShared} onPress={pressing(breaker)} />
  );
}

/** Where a door or gate stands, as far as it has said so. */
function Door({ isShared }: { isShared: boolean }) {
  const id = useAppSelector((state) => state.setting.showHomeDoor.data?.device_id);
  const door = useAppSelector((state) => deviceIn(state, id === undefined ? null : String(id)));
  if (!door) return <Lines lines={['--']} isAtEnd />;
  const position = checkOnline(door) ? positionOf(door) : undefined;
  const lines = [
    position ? translate(position.text) : statusOf(door).text,
    position?.percents?.map((percent) => `${percent}%`).join(' | '),
    door.name,
  ];
  return <Lines lines={lines} isAtEnd isShared={isShared} onPress={pressing(door)} />;
}

function Today() {
  const { today, lunar } = useDates();
  return <Lines lines={[today, lunar, translate('today')]} isAtEnd onPress={openCalendar} />;
}

/** The cards on the lower edge of the house's picture: the weather, and what was chosen beside it. */
export function RenderBotScreen() {
  const styles = useStyles();
  const hasEnergy = useAppSelector((state) => state.setting.showHomeATM.isShow);
  const hasDoor = useAppSelector((state) => state.setting.showHomeDoor.isShow);
  const hasBoth = hasEnergy && hasDoor;
  const picture = hasBoth ? 'bgAtmAndDoor' : hasEnergy ? 'bgAtmHeader' : 'bgdoorhalf';
  return (
    <View style={styles.row}>
      <Weather share={hasBoth ? 3.5 : 5} hasDate={hasEnergy || hasDoor} />
      {hasEnergy || hasDoor ? (
        <Card picture={pictures[picture]} share={hasBoth ? 6.5 : 5}>
          {hasEnergy ? <Energy isShared={hasBoth} /> : null}
          {hasDoor ? <Door isShared={hasBoth} /> : null}
        </Card>
      ) : (
        <Card picture={pictures.bgTodayHalf} share={5}>
          <Today />
        </Card>
      )}
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  row: {
    flexDirection: 'row',
    gap: space.s,
    height: CARDS_HEIGHT,
    marginTop: -CARDS_HEIGHT - space.s,
    marginBottom: space.s,
  },
  card: { flexBasis: 0, borderRadius: radius.l },
  parts: { flex: 1, flexDirection: 'row', paddingHorizontal: space.xs },
  // Two parts of one card share it as their texts need it.
  part: { flexGrow: 1, flexShrink: 1, justifyContent: 'center', paddingHorizontal: space.s },
  line: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  atEnd: { justifyContent: 'flex-end' },
  text: {
    flexShrink: 1,
    fontSize: fontSize.caption,
    color: palette.white,
    // Moon and clouds are pale, and may lie behind a long line.
    textShadowColor: 'rgba(0, 0, 0, 0.6)',
    textShadowRadius: 4,
  },
  figure: { lineHeight: 22, fontWeight: fontWeight.heavy },
}));
