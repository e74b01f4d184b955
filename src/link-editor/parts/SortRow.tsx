import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { SettingChoice } from '../../components/devices/SettingRows';
import { EditorSection } from '../../components/rows/EditorSection';
import { getAllDeviceByRoom } from '../../device/lookup';
import { isOwenDevice } from '../../device/rights';
import { linkSorts } from '../sorts';

/** What all editors of links are given. */
export interface LinkEditorProps {
  /** what is linked with what: a key of `linkSorts` */
  sort: string;
  onSort: (sort: string) => void;
  name: string;
  onName: (name: string) => void;
}

/** The own devices of the house. Only their owner links them. */
export const useOwnDevices = () =>
  getAllDeviceByRoom(useAppSelector((state) => state.room.room)).filter(isOwenDevice);

interface SortRowProps extends Pick<LinkEditorProps, 'sort' | 'onSort'> {
  mayChange?: () => boolean;
}

/** Chooses what is linked with what, out of what the house has. */
export function SortRow({ sort, onSort, mayChange = () => true }: SortRowProps) {
  const own = useOwnDevices();
  const { name, isPreset } = linkSorts[sort] ?? {};
  if (isPreset) return null;
  return (
    <EditorSection>
      <SettingChoice
        icon="link-variant"
        text={translate('selectTypeConnect')}
        sub={name && translate(name)}
        choices={Object.entries(linkSorts)
          .filter(([, other]) => !other.isPreset && (!other.end || own.some(other.end.isOffered)))
          .map(([value, other]) => ({ value, text: translate(other.name) }))}
        mayChange={mayChange}
        onChoose={onSort}
      />
    </EditorSection>
  );
}
