import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { equalVal } from '../../app/helpers/values';
import type { Id } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { textOn } from '../../components/textOn';
import { RoomIconView } from './RoomIconView';
import { roomColors, useRoomIcons } from './roomLook';

interface RoomLookPickerProps {
  icon: Id | undefined;
  onIcon: (id: Id) => void;
  color: string;
  onColor: (color: string) => void;
}

/** Chooses the icon and the colour of a room. */
export function RoomLookPicker({ icon, onIcon, color, onColor }: RoomLookPickerProps) {
  const palette = useTheme();
  const styles = useStyles();
  return (
    <>
      <Choices label={translate('iconRoom')}>
        {useRoomIcons().map(({ id }, index) => {
          const isChosen = equalVal(id, icon);
          return (
            <Touch
              key={id}
              role="radio"
              aria-checked={isChosen}
              aria-label={translate('room.icon', { number: index + 1 })}
              onPress={() => onIcon(id)}
              style={[styles.icon, isChosen && styles.chosenIcon]}
            >
              <RoomIconView
                icon={id}
                size={26}
                color={isChosen ? palette.main : palette.iconColor}
              />
            </Touch>
          );
        })}
      </Choices>
      <Choices label={translate('colorRoom')}>
        {roomColors(palette).map((entry, index) => {
          const isChosen = entry === color;
          return (
            <Touch
              key={entry}
              role="radio"
              aria-checked={isChosen}
              aria-label={translate('room.color', { number: index + 1 })}
              onPress={() => onColor(entry)}
              style={[styles.color, { backgroundColor: entry }, isChosen && styles.chosenColor]}
            >
              {isChosen ? (
                <IconView
                  icon="check-bold"
                  iconSize={20}
                  iconColor={textOn(entry)}
                  iconStyle={{ margin: 0 }}
                />
              ) : null}
            </Touch>
          );
        })}
      </Choices>
    </>
  );
}

const COLUMNS = 5;

/** Five columns over the whole width; the last row starts on the left. */
function Choices({ label, children }: { label: string; children: ReactNode[] }) {
  const styles = useStyles();
  const [width, setWidth] = useState(0);
  return (
    <View role="radiogroup" aria-label={label}>
      <TextView text={label} style={styles.label} />
      <View
        style={styles.grid}
        onLayout={(event) => setWidth(Math.floor(event.nativeEvent.layout.width / COLUMNS))}
      >
        {children.map((choice, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the choices never change their places
          <View key={index} style={[styles.cell, { width }]}>
            {choice}
          </View>
        ))}
      </View>
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  label: { marginBottom: space.xs, fontSize: fontSize.body, fontWeight: fontWeight.medium },
  grid: { flexDirection: 'row', flexWrap: 'wrap', marginBottom: space.m },
  cell: { alignItems: 'center', paddingVertical: space.xs },
  icon: {
    width: TOUCH,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
  },
  chosenIcon: { backgroundColor: palette.itemSelected, borderWidth: 2, borderColor: palette.main },
  color: {
    width: TOUCH,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: palette.border,
    borderRadius: radius.round,
  },
  chosenColor: { borderWidth: 3, borderColor: palette.main },
}));
