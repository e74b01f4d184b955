import type { ReactNode } from 'react';
import { Platform, StyleSheet, Text } from 'react-native';

/** "Wi-Fi", "Q-Bot": what stands before the hyphen is too short to end a line. */
const SHORT_HYPHEN = /\b([A-Za-z]{1,2}-)(?=[A-Za-z])/g;
const SHORT_WORD = /\b([A-Za-z]{1,2}-[A-Za-z]+)/;

/** Joins both sides of a hyphen, and shows nothing. */
const JOINER = '\u2060';

/** A text as it is drawn: its lines don't end within a word like "Wi-Fi". */
export function unbroken(text: string): ReactNode {
  if (!text.includes('-')) return text;
  if (Platform.OS !== 'web') return text.replace(SHORT_HYPHEN, `$1${JOINER}`);
  // In browsers the text stays as it is, for those who search the page or copy from it.
  const parts = text.split(SHORT_WORD);
  if (parts.length === 1) return text;
  return parts.map((part, at) =>
    // These words stand at every other place.
    at % 2 === 0 ? (
      part
    ) : (
      // biome-ignore lint/suspicious/noArrayIndexKey: a part is its place in the text
      <Text key={at} style={styles.whole}>
        {part}
      </Text>
    ),
  );
}

const styles = StyleSheet.create({ whole: { whiteSpace: 'nowrap' } as object });
