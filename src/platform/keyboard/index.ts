import { useSyncExternalStore } from 'react';
import { Keyboard, Platform, TextInput } from 'react-native';
import type { PhoneKeyboard } from './types';

const isIos = Platform.OS === 'ios';

/** above the bar at the window's end on Android, above the end itself on iOS */
let height = 0;
const listeners = new Set<() => void>();
const setHeight = (next: number) => {
  height = next;
  for (const listener of listeners) listener();
};

// iOS tells before the keyboard moves, so that the screen moves along with it.
Keyboard.addListener(isIos ? 'keyboardWillShow' : 'keyboardDidShow', (event) => {
  if (isIos) Keyboard.scheduleLayoutAnimation(event);
  setHeight(event.endCoordinates.height);
});
Keyboard.addListener(isIos ? 'keyboardWillHide' : 'keyboardDidHide', (event) => {
  if (isIos) Keyboard.scheduleLayoutAnimation(event);
  setHeight(0);
});

/** An element of the screen, as far as it is asked here. */
interface Place {
  parentElement: Place | null;
  scrollTop: number;
  getBoundingClientRect(): { bottom: number };
  /** lists and pages that scroll */
  scrollTo?(to: { y: number }): void;
}
/** between the field in use and the end of its list, in points */
const MARGIN = 16;

/** Android scrolls to the field in use when its list has become lower; iOS leaves it below the keyboard. */
function revealField() {
  const field = TextInput.State.currentlyFocusedInput() as unknown as Place | null;
  let list = field?.parentElement;
  while (list && !list.scrollTo) list = list.parentElement;
  if (!field || !list) return;
  const hidden =
    field.getBoundingClientRect().bottom + MARGIN - list.getBoundingClientRect().bottom;
  if (hidden > 0) list.scrollTo?.({ y: list.scrollTop + hidden });
}
if (isIos) Keyboard.addListener('keyboardDidShow', revealField);

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export const phoneKeyboard = {
  useHeight(barBelow) {
    const shown = useSyncExternalStore(subscribe, () => height);
    return shown && !isIos ? shown + barBelow : shown;
  },
} satisfies PhoneKeyboard;
