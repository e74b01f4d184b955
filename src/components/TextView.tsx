import { memo } from 'react';
import { Platform, StyleSheet, Text, type TextProps } from 'react-native';
import { FlagGlobal } from '../app/flags';
import { size } from '../app/theme/metrics';
import { useTheme } from '../app/theme/theme';
import { fontSize } from '../app/theme/tokens';
import { unbroken } from './unbroken';

type Value = string | number | boolean | null | undefined;

export interface TextViewProps extends Omit<TextProps, 'children'> {
  /** the number 0 shows nothing */
  text?: Value;
  /** further texts, joined to the first */
  children?: Value | Value[];
}

/** The text of every screen: in the theme's colour, larger on an iPad, not scaled by the phone. */
export const TextView = memo(function TextView(shownProps: TextViewProps) {
  const { text, children, style, ...props } = shownProps;
  const palette = useTheme();
  const added = [children].flat().filter((child) => typeof child !== 'boolean' && child != null);
  const joined = `${text || ''}${added.join('')}`;
  // Samsung phones cut the last letter of some texts; a blank after it helps.
  const shown = FlagGlobal.isSamsung && joined ? `${joined} ` : joined;
  return (
    <Text
      {...props}
      allowFontScaling={false}
      style={[styles.text, { color: palette.text, fontSize: size(fontSize.small) }, style]}
    >
      {/* What can be copied is what was told, to the letter. */}
      {props.selectable ? shown : unbroken(shown)}
    </Text>
  );
});

const styles = StyleSheet.create({
  // Otherwise browsers look for the fonts of all systems, one by one, at the first text of each size.
  text: Platform.select({ web: { fontFamily: 'system-ui' }, default: {} }),
});
