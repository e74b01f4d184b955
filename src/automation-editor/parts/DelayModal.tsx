import { useRef } from 'react';
import { type FlashHostRef, flashMessageShowWarning } from '../../app/flash';
import { translate } from '../../app/texts/translate';
import { ModalTextInput } from '../../components/dialogs/ModalTextInput';

/** seconds: two hours */
const LONGEST = 7200;
const MINUTE = 60;

/** "1 min 30 s" */
export function pauseText(seconds: number): string {
  const minutes = Math.floor(seconds / MINUTE);
  const rest = seconds % MINUTE;
  return [
    minutes > 0 ? translate('pause.minutes', { minutes }) : '',
    rest > 0 || minutes === 0 ? translate('pause.seconds', { seconds: rest }) : '',
  ]
    .filter(Boolean)
    .join(' ');
}

interface DelayModalProps {
  /** of the pause that is being changed; the dialog is open while there is one */
  seconds: number | undefined;
  onChange: (seconds: number) => void;
  onClose: () => void;
}

/** Asks how long a scene waits before it goes on. */
export function DelayModal({ seconds, onChange, onClose }: DelayModalProps) {
  const host: FlashHostRef = useRef(null);
  const submit = (text: string) => {
    const next = Number(text);
    if (!Number.isInteger(next) || next < 1 || next > LONGEST)
      return flashMessageShowWarning(translate('enterDelayWarning', { most: LONGEST }), host);
    onChange(next);
    onClose();
  };
  return (
    <ModalTextInput
      isVisible={seconds !== undefined}
      title={translate('delay')}
      inputLabel={translate('pause.inSeconds')}
      yesText={translate('save')}
      text={String(seconds ?? '')}
      TextInputViewProps={{ keyboardType: 'number-pad' }}
      fmLocalInstance={host}
      onSubmit={submit}
      onHind={onClose}
      keepTextAfterSubmit
    />
  );
}
