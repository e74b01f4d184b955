import { Children, type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { makeStyles } from '../../app/theme/theme';
import { radius, space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../IconView';
import { Touch } from '../Touch';
import { textOn } from '../textOn';

interface ChoiceGridProps {
  /** what is chosen, for a screen reader */
  label: string;
  columns: number;
  children: ReactNode;
}

/** Choices in columns over the whole width; the last row starts on the left. */
export function ChoiceGrid({ label, columns, children }: ChoiceGridProps) {
  const styles = useStyles();
  const [width, setWidth] = useState(0);
  return (
    <View role="radiogroup" aria-label={label}>
      <View
        style={styles.grid}
        onLayout={({ nativeEvent }) => setWidth(Math.floor(nativeEvent.layout.width / columns))}
      >
        {Children.map(children, (choice) => (
          <View style={[styles.cell, { width }]}>{choice}</View>
        ))}
      </View>
    </View>
  );
}

interface ColorGridProps extends Omit<ChoiceGridProps, 'children'> {
  colors: readonly string[];
  value: string;
  onChange: (color: string) => void;
  /** what a screen reader calls the colour with this number, counted from 1 */
  nameOf: (number: number) => string;
}

/** Chooses one of several colours. */
export function ColorGrid({ colors, value, onChange, nameOf, ...grid }: ColorGridProps) {
  const styles = useStyles();
  return (
    <ChoiceGrid {...grid}>
      {colors.map((color, index) => {
        const isChosen = color === value;
        return (
          <Touch
            key={color}
            role="radio"
            aria-checked={isChosen}
            aria-label={nameOf(index + 1)}
            onPress={() => onChange(color)}
            style={[styles.color, { backgroundColor: color }]}
          >
            {isChosen ? (
              <IconView
                icon="check-bold"
                iconSize={20}
                iconColor={textOn(color)}
                iconStyle={{ margin: 0 }}
              />
            ) : null}
          </Touch>
        );
      })}
    </ChoiceGrid>
  );
}

const useStyles = makeStyles((palette) => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: { alignItems: 'center', paddingVertical: space.xs },
  color: {
    width: TOUCH,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: palette.border,
    borderRadius: radius.round,
  },
}));
