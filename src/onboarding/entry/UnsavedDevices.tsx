import { resumeJobs } from '../../app/outbox/outbox';
import { useWaitingDevices } from '../../app/outbox/waiting';
import { useHouseId } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { radius } from '../../app/theme/tokens';
import { LoadingViewSmall } from '../../components/fetched/LoadingViewSmall';
import { MenuItem } from '../../components/rows/MenuItem';
import { useIsJoining } from '../common/saveDevice';

/** Lists new devices that the server has not saved yet, so that users don't set them up again. A tap retries saving. */
export const UnsavedDevices = () =>
  useWaitingDevices(useHouseId()).map((device) => <UnsavedDevice key={device.id} {...device} />);

function UnsavedDevice({ id, title }: ReturnType<typeof useWaitingDevices>[number]) {
  const styles = useStyles();
  const isJoining = useIsJoining(id);
  return (
    <MenuItem
      icon="cloud-upload-outline"
      text={title}
      sub={translate(isJoining ? 'newDevice.joining' : 'newDevice.savedLater')}
      disabled={isJoining}
      right={isJoining ? <LoadingViewSmall /> : undefined}
      onPress={() => void resumeJobs()}
      style={styles.card}
    />
  );
}

const useStyles = makeStyles((palette) => ({
  card: { borderRadius: radius.l, backgroundColor: palette.itemSelected },
}));
