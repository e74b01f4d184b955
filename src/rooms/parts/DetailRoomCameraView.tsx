import { StyleSheet, View } from 'react-native';
import { HEIGHT_SCREEN } from '../../app/theme/metrics';
import { space } from '../../app/theme/tokens';
import { CameraView } from '../../components/devices/CameraView';
import type { LinkedCamera } from '../../device/family/family';

export const DetailRoomCameraView = ({ camera }: { camera: LinkedCamera }) => (
  <View style={styles.panel}>
    <CameraView camera={camera} height={HEIGHT_SCREEN / 3.9 + 60} />
  </View>
);

const styles = StyleSheet.create({
  panel: { paddingHorizontal: space.m, paddingVertical: space.xs },
});
