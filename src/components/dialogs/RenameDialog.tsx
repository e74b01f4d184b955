import { useState } from 'react';
import { translate } from '../../app/texts/translate';
import { useBusy } from '../useBusy';
import { ModalTextInput } from './ModalTextInput';

interface RenameDialogProps {
  isVisible: boolean;
  title: string;
  inputLabel: string;
  /** The current name */
  name?: string;
  /** Receives the new name without spaces around it. The dialog closes once this has succeeded. */
  onRename: (name: string) => Promise<unknown>;
  onHind: () => void;
}

/** Dialog for a new name, which can't be empty. Pass it the `key` of `useDialog`, so that it starts anew each time. */
export function RenameDialog({ name, onRename, onHind, ...dialog }: RenameDialogProps) {
  const [isMissing, setMissing] = useState(false);
  const { isBusy, run } = useBusy();
  const save = (text: string) => {
    const next = text.trim();
    setMissing(!next);
    if (!next) return;
    void run(async () => {
      await onRename(next);
      onHind();
    });
  };
  return (
    <ModalTextInput
      {...dialog}
      text={name}
      yesText={translate('save')}
      errMessage={isMissing ? translate('dataNull') : undefined}
      isLoading={isBusy}
      keepTextAfterSubmit
      onHind={onHind}
      onSubmit={save}
    />
  );
}
