import type { ReactNode } from 'react';
import { View } from 'react-native';
import { KEY_CALENDAR_A_DAY } from '../../app/constants/routes';
import { formatDate } from '../../app/helpers/dates';
import { getLunarDate } from '../../app/helpers/lunar';
import { isIpadOrTablet } from '../../app/helpers/phone';
import { formatMoney, isNumeric, padNumber } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord, Numeric } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import type { SvgDrawing } from '../../components/IconView';
import { SvgRegistry } from '../../components/pictures/SvgRegistry';
import { SVGBackground } from '../../components/SVGBackground';
import { scaled } from '../../components/scale';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { statusOf } from '../../components/tiles/SwitchView';
import { onPressDevice } from '../../device/control';
import { checkOnline } from '../../device/DeviceStatus';
import { getDeviceListByRootID } from '../../device/lookup';
import { deviceIn } from '../../device/slices/room';
import { climateTexts, getWeatherBackground, weatherText } from './climate';
import { positionOf } from './position';

const pictures = SvgRegistry.Home;

/** Today in the lunar calendar, as "(05/11 AL)". */
function lunarToday(today = new Date()): string {
  const { day, month } = getLunarDate(today.getDate(), today.getMonth() + 1, today.getFullYear());
  return translate('header.lunarDay', { date: `${padNumber(day)}/${padNumber(month)}` });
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

interface PartProps {
  /** the first one stands out */
  lines: (string | undefined)[];
  isAtEnd?: boolean;
  onPress?: () => void;
  children?: ReactNode;
}

/** What a card says of one thing, in short lines. */
function Part({ lines, isAtEnd, onPress, children }: PartProps) {
  const styles = useStyles();
  const shown = lines.filter((line) => line !== undefined);
  return (
    <Touch
      disabled={!onPress}
      role={onPress ? 'button' : 'none'}
      aria-label={onPress && shown.join(', ')}
      onPress={onPress}
      style={styles.part}
    >
      {shown.map((line, at) => (
        <TextView
          // biome-ignore lint/suspicious/noArrayIndexKey: lines are known by their place
          key={at}
          text={line}
          numberOfLines={1}
          style={[styles.line, at === 0 && styles.first, isAtEnd && styles.atEnd]}
        />
      ))}
      {children}
    </Touch>
  );
}

/** The weather outside, or the air in the house when one of its sensors was chosen. */
function Weather({ share, hasDate }: { share: number; hasDate: boolean }) {
  const styles = useStyles();
  const slot = useAppSelector((state) => state.setting.showHomeThs);
  const weather = useAppSelector((state) => state.weather);
  const language = useAppSelector((state) => state.setting.language);
  const sensor = useChannel(slot.data?.root_id);
  const { temperature, humidity } = climateTexts(slot, sensor, weather);
  const where = slot.isShow ? slot.data?.device_name : weatherText(weather, language);
  return (
    <Card picture={pictures[getWeatherBackground(weather.data.weather[0]?.main)]} share={share}>
      <Part
        lines={[temperature, `${translate('humidity')}: ${humidity}`, hasDate ? undefined : where]}
        onPress={slot.isShow ? pressing(sensor) : undefined}
      >
        {hasDate ? (
          <Touch aria-label={lunarToday()} hitSlop={space.s} onPress={openCalendar}>
            <TextView text={lunarToday()} numberOfLines={1} style={styles.line} />
          </Touch>
        ) : null}
      </Part>
    </Card>
  );
}

const figure = (value: unknown, unit: string, isMoney?: boolean) =>
  `${isNumeric(value) ? formatMoney(value as Numeric, isMoney) : '--'} ${unit}`;

/** What the house has used this month, as the server counts it. */
function Energy({ isAtEnd }: { isAtEnd?: boolean }) {
  const data = useAppSelector((state) => state.setting.showHomeATM.data);
  const breaker = useChannel(data?.root_id);
  const lines = [
    figure(data?.power_of_month, 'kWh'),
    figure(data?.money_of_month, '₫', true),
    data?.device_name,
  ];
  return <Part lines={lines} isAtEnd={isAtEnd} onPress={pressing(breaker)} />;
}

/** Where a door or gate stands, as far as it has said so. */
function Door() {
  const id = useAppSelector((state) => state.setting.showHomeDoor.data?.device_id);
  const door = useAppSelector((state) => deviceIn(state, id === undefined ? null : String(id)));
  if (!door) return <Part lines={['--']} isAtEnd />;
  const position = checkOnline(door) ? positionOf(door) : undefined;
  const lines = [
    position ? translate(position.text) : statusOf(door).text,
    position?.percents?.map((percent) => `${percent}%`).join(' | '),
    door.name,
  ];
  return <Part lines={lines} isAtEnd onPress={pressing(door)} />;
}

const Today = () => (
  <Part
    lines={[formatDate(new Date(), 'DD/MM/YYYY'), lunarToday(), translate('today')]}
    isAtEnd
    onPress={openCalendar}
  />
);

/** The cards on the lower edge of the house's picture: the weather, and what was chosen beside it. */
export function RenderBotScreen() {
  const styles = useStyles();
  const hasEnergy = useAppSelector((state) => state.setting.showHomeATM.isShow);
  const hasDoor = useAppSelector((state) => state.setting.showHomeDoor.isShow);
  const hasBoth = hasEnergy && hasDoor;
  const [picture, content] = hasBoth
    ? [pictures.bgAtmAndDoor, [<Energy key="energy" />, <Door key="door" />]]
    : hasEnergy
      ? [pictures.bgAtmHeader, <Energy key="energy" isAtEnd />]
      : hasDoor
        ? [pictures.bgdoorhalf, <Door key="door" />]
        : [pictures.bgTodayHalf, <Today key="today" />];
  return (
    <View style={styles.row}>
      <Weather share={hasBoth ? 3.5 : 5} hasDate={hasEnergy || hasDoor} />
      <Card picture={picture} share={hasBoth ? 6.5 : 5}>
        {content}
      </Card>
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  row: {
    flexDirection: 'row',
    gap: space.s,
    height: isIpadOrTablet() ? scaled(40) : 72,
    marginTop: -scaled(30),
    marginHorizontal: space.s,
  },
  card: { flexBasis: 0, borderRadius: radius.l },
  parts: { flex: 1, flexDirection: 'row' },
  part: { flex: 1, justifyContent: 'center', paddingHorizontal: space.m },
  line: {
    fontSize: fontSize.caption,
    lineHeight: 16,
    color: palette.white,
    // Moon and clouds are pale, and may lie behind a long line.
    textShadowColor: 'rgba(0, 0, 0, 0.6)',
    textShadowRadius: 4,
  },
  first: { fontSize: fontSize.subtitle, lineHeight: 22, fontWeight: fontWeight.heavy },
  atEnd: { textAlign: 'right' },
}));
