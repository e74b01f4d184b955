import { useState } from 'react';
import { type ConfigStatusEntry, currentStep, isUnsaved, SEARCH } from './steps';

/**
 * The pages of a setup, from `first` to `progress`. Pass `goBack` to `ScreenFrame` as `onPreviousStep`. It is undefined
 * where going back leaves the setup: on the first page, and while a device receives its settings or is being saved.
 *
 * `stopSearch`: set if the user can also go back while the app is searching for the device.
 */
export function useSteps<Step extends string>(
  first: Step,
  status: readonly ConfigStatusEntry[],
  stopSearch?: () => void,
) {
  const [path, setPath] = useState<readonly Step[]>([first]);
  const step = path.at(-1) ?? first;
  const setStep = (next: Step) =>
    setPath((known) => {
      const at = known.indexOf(next);
      return [...(at < 0 ? known : known.slice(0, at)), next];
    });
  const hasFailed = status.some(({ isError }) => isError);
  const canStop = hasFailed ? !isUnsaved(status) : !!stopSearch && currentStep(status) === SEARCH;
  const goBack = () => {
    if (step === 'progress' && !hasFailed) stopSearch?.();
    setPath(path.slice(0, -1));
  };
  const hasEarlier = path.length > 1 && (step !== 'progress' || canStop);
  return { step, setStep, goBack: hasEarlier ? goBack : undefined };
}
