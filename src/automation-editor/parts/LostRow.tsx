import { translate } from '../../app/texts/translate';
import { EntryIcon, EntryRow } from '../../components/rows/EntryRow';

/** A step or condition whose device is no longer in the house. */
export const LostRow = ({ onRemove }: { onRemove?: () => void }) => (
  <EntryRow
    picture={<EntryIcon icon="help-circle-outline" />}
    name={translate('automation.lostDevice')}
    text={translate('deviceGone')}
    isMissing
    onRemove={onRemove}
  />
);
