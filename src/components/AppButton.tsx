import type { ReactNode } from 'react';
import { ActivityIndicator, type StyleProp, type TextStyle } from 'react-native';
import { makeStyles, useTheme } from '../app/theme/theme';
import { fontWeight, space } from '../app/theme/tokens';
import { moderated } from './scale';
import { TextView } from './TextView';
import { Touch, type TouchProps } from './Touch';

interface AppButtonProps extends Omit<TouchProps, 'children'> {
  text?: string;
  loading?: boolean;
  left?: ReactNode;
  right?: ReactNode;
  textStyle?: StyleProp<TextStyle>;
}

/** The main action of a screen: save, next, done. */
export function AppButton(props: AppButtonProps) {
  const { text, disabled, loading, left, right, style, textStyle, ...rest } = props;
  const palette = useTheme();
  const styles = useStyles();
  return (
    <Touch
      aria-label={text}
      aria-busy={!!loading}
      {...rest}
      disabled={!!disabled || !!loading}
      style={[styles.button, !!disabled && styles.disabled, style]}
    >
      {left}
      {loading ? (
        <ActivityIndicator size="small" color={palette.onMain} />
      ) : (
        <TextView
          text={text}
          numberOfLines={2}
          style={[
            styles.text,
            { fontSize: moderated(15) },
            !!disabled && styles.disabledText,
            textStyle,
          ]}
        />
      )}
      {right}
    </Touch>
  );
}

const useStyles = makeStyles((palette) => ({
  button: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    paddingHorizontal: space.l,
    borderRadius: 50,
    backgroundColor: palette.main,
  },
  disabled: { backgroundColor: palette.bgSwitchBg },
  text: { color: palette.onMain, fontWeight: fontWeight.bold, textAlign: 'center', flexShrink: 1 },
  disabledText: { color: palette.textSubTitle },
}));
