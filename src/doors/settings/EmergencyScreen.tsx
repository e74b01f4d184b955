import { View } from 'react-native';
import { makeStyles } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { ScreenFrame } from '../../components/ScreenFrame';
import { reportSuggestionDone } from '../../home/requests';
import { EmergencySwitch } from './EmergencySwitch';

/** Opening in an emergency alone on a screen: a suggestion leads here. */
export const EmergencyScreen = ({ route }: DeviceRoute) => {
  const styles = useStyles();
  return (
    <IfDevice route={route}>
      {(device) => (
        <ScreenFrame title={device.name}>
          <View style={styles.card}>
            <EmergencySwitch door={device} onSet={() => reportSuggestionDone(device.root_id)} />
          </View>
        </ScreenFrame>
      )}
    </IfDevice>
  );
};

const useStyles = makeStyles((palette) => ({
  card: { margin: space.l, borderRadius: radius.l, backgroundColor: palette.item },
}));
