import { resumeJobs } from '../../app/outbox/outbox';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { radius } from '../../app/theme/tokens';
import { MenuItem } from '../../components/rows/MenuItem';
import { saveDevice, useUnsavedDevices } from '../common/saveDevice';

/** Lists new devices that the server has not saved yet, so that users don't set them up again. A tap retries saving. */
export function UnsavedDevices() {
  const styles = useStyles();
  return useUnsavedDevices().map(({ id, data }) => (
    <MenuItem
      key={id}
      icon="cloud-upload-outline"
      text={saveDevice.title(data)}
      sub={translate('newDevice.savedLater')}
      onPress={() => void resumeJobs()}
      style={styles.card}
    />
  ));
}

const useStyles = makeStyles((palette) => ({
  card: { borderRadius: radius.l, backgroundColor: palette.itemSelected },
}));
