import type { RefObject } from 'react';
import { type TextKey, translate } from '../../app/texts/translate';
import { AppActionSheet } from '../../components/sheets/AppActionSheet';
import type { SheetHandle } from '../../components/sheets/Sheet';
import type { Lifetime } from '../constants';

export interface LifetimeChoice {
  lifetime: Lifetime;
  text: TextKey;
}

interface LifetimeSheetProps {
  ref: RefObject<SheetHandle | null>;
  choices: readonly LifetimeChoice[];
  onChoose: (lifetime: Lifetime) => void;
}

/** Asks how long a new credential should be valid. */
export const LifetimeSheet = ({ ref, choices, onChoose }: LifetimeSheetProps) => (
  <AppActionSheet
    ref={ref}
    title={translate('slock.howLong')}
    options={[...choices, { text: 'cancel' as const }].map(({ text }) => ({
      text: translate(text),
    }))}
    cancelButtonIndex={choices.length}
    onSelect={(index) => {
      const choice = choices[index];
      if (choice) onChoose(choice.lifetime);
    }}
  />
);
