import { vibrateRun } from '../helpers/phone';
import { appStore } from '../store';

/** Vibrates when the user controls a device, unless this is turned off in the settings. */
export function vibrateOnCommand() {
  if (appStore.getState().setting.vibrate) vibrateRun();
}
