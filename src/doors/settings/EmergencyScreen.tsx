import { View } from 'react-native';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { suggestionDone } from '../../app/suggestionDone';
import { makeStyles } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { DeviceSettings } from '../../components/devices/DeviceSettings';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { opensInEmergency } from './emergency';

const rows = [
  {
    ...opensInEmergency,
    after: ({ root_id }: DeviceRecord) => void appStore.dispatch(suggestionDone(root_id)),
  },
];

/** Opening in an emergency alone on a screen: a suggestion leads here. */
export const EmergencyScreen = ({ route }: DeviceRoute) => {
  const styles = useStyles();
  return (
    <IfDevice route={route}>
      {(device) => (
        <ScreenFrame title={device.name}>
          <View style={styles.card}>
            <DeviceSettings device={device} rows={rows} />
          </View>
        </ScreenFrame>
      )}
    </IfDevice>
  );
};

const useStyles = makeStyles((palette) => ({
  card: { margin: space.l, borderRadius: radius.l, backgroundColor: palette.item },
}));
