import { useState } from 'react';
import { View } from 'react-native';
import { COLLECTION_BG_COLORS } from '../../app/constants/collections';
import { equalVal } from '../../app/helpers/values';
import type { Id } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { radius, space, TOUCH } from '../../app/theme/tokens';
import { getIconCollection } from '../../automation/parts/getIconCollection';
import { IconView } from '../../components/IconView';
import { Touch } from '../../components/Touch';
import { textOn } from '../../components/textOn';
import { EditorSection } from './EditorSection';

const COLUMNS = 6;

interface GridProps {
  label: string;
  count: number;
  renderItem: (index: number) => React.ReactNode;
}

function Grid({ label, count, renderItem }: GridProps) {
  const styles = useStyles();
  const [width, setWidth] = useState(0);
  return (
    <View
      role="radiogroup"
      aria-label={label}
      onLayout={({ nativeEvent }) =>
        setWidth(Math.floor((nativeEvent.layout.width - 2 * space.s) / COLUMNS))
      }
      style={styles.grid}
    >
      {Array.from({ length: count }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the choices never change their places
        <View key={index} style={[styles.cell, { width }]}>
          {renderItem(index)}
        </View>
      ))}
    </View>
  );
}

interface IconPickerProps {
  /** of the chosen icon; the first one when there is none */
  icon: Id | undefined;
  onChange: (icon: Id) => void;
}

/** The icon with which a scene or an automation is shown. */
export function IconPicker({ icon, onChange }: IconPickerProps) {
  const palette = useTheme();
  const styles = useStyles();
  const icons = useAppSelector((state) => state.icon.iconCollection) ?? [];
  if (icons.length === 0) return null;
  return (
    <EditorSection title={translate('scene.icon')}>
      <Grid
        label={translate('scene.icon')}
        count={icons.length}
        renderItem={(index) => {
          const id = icons[index]?.id ?? '';
          const isChosen = equalVal(id, icon ?? icons[0]?.id ?? '');
          return (
            <Touch
              role="radio"
              aria-checked={isChosen}
              aria-label={translate('scene.iconNumber', { number: index + 1 })}
              onPress={() => onChange(id)}
              style={[styles.icon, isChosen && { backgroundColor: palette.main }]}
            >
              {getIconCollection(id, 24, isChosen ? palette.onMain : palette.iconColor)}
            </Touch>
          );
        }}
      />
    </EditorSection>
  );
}

interface ColorPickerProps {
  color: string;
  onChange: (color: string) => void;
}

/** The colour of a scene. */
export function SceneColorPicker({ color, onChange }: ColorPickerProps) {
  const styles = useStyles();
  return (
    <EditorSection title={translate('scene.color')}>
      <Grid
        label={translate('scene.color')}
        count={COLLECTION_BG_COLORS.length}
        renderItem={(index) => {
          const entry = COLLECTION_BG_COLORS[index] as string;
          const isChosen = entry === color;
          return (
            <Touch
              role="radio"
              aria-checked={isChosen}
              aria-label={translate('scene.colorNumber', { number: index + 1 })}
              onPress={() => onChange(entry)}
              style={[styles.color, { backgroundColor: entry }]}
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
        }}
      />
    </EditorSection>
  );
}

const useStyles = makeStyles(() => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', padding: space.s },
  cell: { alignItems: 'center', paddingVertical: space.xs },
  icon: {
    width: TOUCH,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
  },
  color: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
  },
}));
