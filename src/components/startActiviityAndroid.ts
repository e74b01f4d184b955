import { startActivityAsync } from 'expo-intent-launcher';

/** Starts the phone's own activity for an Android intent, as "android.intent.action.VOICE_COMMAND". */
export function startActiviityAndroid(action: string) {
  // A phone without such an activity does nothing.
  startActivityAsync(action).catch(() => {});
}
