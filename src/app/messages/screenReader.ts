import { AccessibilityInfo, Platform } from 'react-native';
import { isIos } from '../helpers/phone';

/** Joins texts to sentences, so that screen readers pause between them. */
export const asSentences = (...texts: (string | null | undefined)[]): string =>
  texts
    .filter((text) => text?.trim())
    .join('. ')
    .replace(/([.!?…:。！？])\. /g, '$1 ');

/** Lets VoiceOver read a new or changed text. Android and browsers have live regions for this, iOS has not. */
export function announceOnIos(text: string) {
  if (!isIos || !text.trim()) return;
  // VoiceOver is often still reading the button that caused the change, and would drop the announcement.
  AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
}

/** ms; enough to listen to a banner, find its button and press it */
const SCREEN_READER_TIMEOUT = 20_000;

/**
 * How long a button stays that disappears automatically, in ms: longer with a screen reader, or if the user has set a
 * longer time in the phone's accessibility settings.
 */
export async function timeToAct(duration: number): Promise<number> {
  // Browsers don't say whether a screen reader is running.
  if (Platform.OS === 'web') return duration;
  const [isReading, recommended] = await Promise.all([
    AccessibilityInfo.isScreenReaderEnabled(),
    AccessibilityInfo.getRecommendedTimeoutMillis(duration),
  ]);
  return Math.max(recommended, isReading ? SCREEN_READER_TIMEOUT : 0);
}
