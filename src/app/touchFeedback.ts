import { vibrateRun } from './helpers/phone';
import { appStore } from './store';

/** The phone answers the finger that switches something, unless its owner has turned that off. */
export function vibrateOnCommand() {
  if (appStore.getState().setting.vibrate) vibrateRun();
}
