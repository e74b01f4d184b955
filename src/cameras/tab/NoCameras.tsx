import { translate } from '../../app/texts/translate';
import { EmptyState } from '../../components/fetched/FetchedView';
import { useLiveRooms } from '../../device/records/rooms';
import { useHouseLoad } from '../../house/useHouseLoad';

/** Shown instead of an empty list of cameras, which may also mean that the house isn't loaded. */
export function NoCameras() {
  const house = useHouseLoad();
  const rooms = useLiveRooms();
  return <EmptyState of={{ ...house, data: rooms }} text={translate('camera.noCamera')} />;
}
