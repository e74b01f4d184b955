import { resumeJobs, useWaitingDevices } from '../../app/outbox/outbox';
import { useHouseId } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { radius } from '../../app/theme/tokens';
import { MenuItem } from '../../components/rows/MenuItem';

/** Lists new devices that the server has not saved yet, so that users don't set them up again. A tap retries saving. */
export function UnsavedDevices() {
  const styles = useStyles();
  return useWaitingDevices(useHouseId()).map(({ id, title }) => (
    <MenuItem
      key={id}
      icon="cloud-upload-outline"
      text={title}
      sub={translate('newDevice.savedLater')}
      onPress={() => void resumeJobs()}
      style={styles.card}
    />
  ));
}

const useStyles = makeStyles((palette) => ({
  card: { borderRadius: radius.l, backgroundColor: palette.itemSelected },
}));
