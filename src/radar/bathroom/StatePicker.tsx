import { useState } from 'react';
import { RADA_WC_BUTTON_TURN_ON, RADA_WC_DEFAULT_STATE } from '../../app/constants/radar';
import { flashMessageShowWarning } from '../../app/messages/flash';
import { type ResultHandle, useFinishWith } from '../../app/navigation/screenResult';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { useHasChanged } from '../../components/pages/UnsavedGuard';
import { OutputKeys } from './OutputKeys';
import * as outputs from './outputs';

export interface PickParams {
  /** receives the selected output states */
  resultHandle: ResultHandle<outputs.OutputStates>;
  /** output states that were selected earlier */
  picked?: outputs.OutputStates;
}

const stateTexts: readonly TextKey[] = ['keepStable', 'on', 'off'];

/** Selects what a scene or timer does with each output. */
export function StatePicker(props: PickParams & { device: DeviceRecord }) {
  const { device, picked, resultHandle } = props;
  const [states, setStates] = useState<outputs.OutputStates>(
    () => picked ?? outputs.PERSON_ITEMS_RADA_WC.map(() => RADA_WC_DEFAULT_STATE),
  );
  const hasChanges = useHasChanged(states);
  const { isDone, finish } = useFinishWith(resultHandle);
  const isOn = (output: number) => states[output] === RADA_WC_BUTTON_TURN_ON;
  const save = () => {
    if (outputs.keepsAll(states))
      return flashMessageShowWarning(translate('radaWC.stateNotChange'));
    finish(states);
  };
  return (
    <ScreenFrame title={device.name} save={{ onPress: save, hasChanges, isSaving: isDone }}>
      <OutputKeys
        isOn={isOn}
        keyOf={(output) => ({
          // Highlight the outputs that will be switched. Red ones will be turned off.
          isOn: states[output] !== RADA_WC_DEFAULT_STATE,
          isOff: !isOn(output),
          state: translate(stateTexts[states[output] ?? 0] ?? 'keepStable'),
          onPress: () => setStates(outputs.statesAfterTap(states, output)),
        })}
      />
    </ScreenFrame>
  );
}
