import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { SvgDrawing } from '../../app/drawing';
import { isIpadOrTablet } from '../../app/helpers/phone';
import type { DeviceRecord } from '../../app/records';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { DeviceStatus } from '../../device/DeviceStatus';
import { getColorBackgroundDevice, getColorIconDevice } from '../deviceColors';
import { IconDeviceView } from '../IconDeviceView';
import { IconView } from '../IconView';
import { moderated } from '../scale';
import { TextView } from '../TextView';
import { Touch, type TouchProps } from '../Touch';
import { marksOf } from './marks';
import { TileMarks } from './TileMarks';

/** Points. All tiles are equally high, so that long lists know where each one stands. */
export const TILE_HEIGHT = 132;

interface TileFrameProps extends TouchProps {
  device: DeviceRecord;
  isOn?: boolean;
  isAlarm?: boolean;
  /** how the device is connected, and the colour of that picture */
  connection: SvgDrawing;
  connectionColor: string;
  status: string;
  /** the state wants something of the person */
  isUrgent?: boolean;
  /** in the lower right corner */
  corner?: ReactNode;
  /** in place of the state and the corner */
  buttons?: ReactNode;
}

/** The card of every device: picture and connection, name, state. */
export function TileFrame(props: TileFrameProps) {
  const {
    device,
    isOn,
    isAlarm,
    connection,
    connectionColor,
    status,
    isUrgent,
    corner,
    buttons,
    ...touch
  } = props;
  const palette = useTheme();
  const styles = useStyles();
  const marks = marksOf(device);
  const isTablet = isIpadOrTablet();
  // Doors, fans and remotes say in other ways than with their value that they are on.
  const shown = isOn ? { ...device, value: DeviceStatus.DEVICE_SWITCH_TURN_VALUE_ON } : device;
  const color = getColorIconDevice(shown);
  const card = (
    <Touch
      aria-label={device.name}
      accessibilityHint={status}
      pressedOpacity={0.7}
      {...touch}
      style={[
        styles.card,
        { backgroundColor: getColorBackgroundDevice(device) },
        isOn && styles.on,
        isAlarm && styles.alarm,
      ]}
    >
      <View style={styles.top}>
        <View style={[styles.picture, isOn && styles.pictureOn]}>
          <IconDeviceView device={shown} size={26} />
        </View>
        <IconView
          svgComponent={connection}
          iconSize={17}
          iconColor={connectionColor}
          iconStyle={styles.bare}
        />
      </View>
      <TextView
        text={device.name}
        numberOfLines={1}
        style={[
          styles.name,
          { fontSize: moderated(isTablet ? 10 : 14) },
          marks.length > 1 && styles.besideMarks,
        ]}
      />
      <View style={styles.bottom}>
        {!buttons && (
          <>
            <TextView
              text={status}
              numberOfLines={1}
              style={[styles.status, { color: isUrgent ? palette.red : color }]}
            />
            {corner}
          </>
        )}
      </View>
      <TileMarks marks={marks} isLinking={!!device.isBleConnecting} />
    </Touch>
  );
  return (
    <View>
      {card}
      {/* Beside the card, not in it: a screen reader finds no button inside another one. */}
      {buttons && <View style={[styles.bottom, styles.above]}>{buttons}</View>}
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  card: {
    width: '100%',
    height: TILE_HEIGHT,
    padding: space.m,
    borderRadius: radius.xl,
    justifyContent: 'space-between',
  },
  on: { backgroundColor: palette.itemSelected },
  alarm: { backgroundColor: palette.bgWarning },
  top: { flexDirection: 'row', justifyContent: 'space-between' },
  picture: {
    width: 44,
    height: 44,
    borderRadius: radius.round,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.bgCategory,
  },
  pictureOn: { backgroundColor: palette.item },
  bare: { margin: 0 },
  name: { fontWeight: fontWeight.bold },
  besideMarks: { marginRight: 36 },
  bottom: { flexDirection: 'row', alignItems: 'center', height: 26 },
  above: { position: 'absolute', left: space.m, right: space.m, bottom: space.m },
  status: { flex: 1, fontSize: fontSize.small },
}));
