import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

/** Keeps the screen on until the function that it gives is called. A phone that refuses goes on as usual. */
export function keepAwake(): () => void {
  const begun = activateKeepAwakeAsync().then(
    () => deactivateKeepAwake,
    () => () => {},
  );
  return () => void begun.then((end) => end());
}
