import { StyleSheet, View } from 'react-native';
import { radius } from '../../app/theme/tokens';
import type { LiveViewProps } from '../../device/family';
import { findCameraAndDecodeCameraInfo, keyOf } from '../info';
import { CameraLiveView } from './CameraLiveView';
import { StreamCameraView } from './StreamCameraView';

// A camera on the screen of the door or room that it watches.

export const LinkedCloudCamera = ({ camera, height }: LiveViewProps) => (
  <View style={[styles.frame, { height }]}>
    <CameraLiveView camera={keyOf(findCameraAndDecodeCameraInfo(camera))} />
  </View>
);

export const LinkedStreamCamera = ({ camera, height }: LiveViewProps) => (
  <View style={[styles.frame, { height }]}>
    <StreamCameraView cameraInfo={findCameraAndDecodeCameraInfo(camera)} />
  </View>
);

const styles = StyleSheet.create({
  frame: { alignSelf: 'stretch', overflow: 'hidden', borderRadius: radius.l },
});
