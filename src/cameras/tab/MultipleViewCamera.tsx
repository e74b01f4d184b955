import { View } from 'react-native';
import { KEY_NAME_VIZO_CAMERA } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { Logo } from '../../components/pictures/Logo';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { checkOnline } from '../../device/DeviceStatus';
import { keyOfDevice } from '../info';
import { CameraLiveView } from '../views/CameraLiveView';

interface MultipleViewCameraProps {
  /** a place without a camera is undefined */
  cameras: readonly (DeviceRecord | undefined)[];
  /** Only the page in view costs streams. */
  isPlaying: boolean;
  /** points of the whole page */
  width: number;
  height: number;
}

/** Four cameras at a time, two beside each other. A tap opens one of them. */
export function MultipleViewCamera({ cameras, isPlaying, width, height }: MultipleViewCameraProps) {
  const styles = useStyles();
  return (
    <View style={[styles.page, { width, height }]}>
      {Array.from({ length: 4 }, (_, place) => (
        <View
          // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place
          key={place}
          style={[styles.cell, { width: width / 2, height: height / 2 }]}
        >
          <Place camera={cameras[place]} isPlaying={isPlaying} />
        </View>
      ))}
    </View>
  );
}

function Place({ camera, isPlaying }: { camera?: DeviceRecord; isPlaying: boolean }) {
  const styles = useStyles();
  if (!camera) return <Logo width={40} />;
  const isOnline = checkOnline(camera);
  return (
    <>
      {isPlaying && isOnline ? <CameraLiveView camera={keyOfDevice(camera)} /> : null}
      <Touch
        aria-label={isOnline ? camera.name : `${camera.name}, ${translate('lostConnect')}`}
        onPress={() => RootNavigator.navigate(KEY_NAME_VIZO_CAMERA, { deviceId: camera.id })}
        style={styles.touch}
      >
        {isOnline ? null : (
          <View style={styles.offline}>
            <IconView icon="cctv-off" iconSize={36} iconColor="#FFFFFF" iconStyle={styles.icon} />
            <TextView text={translate('lostConnect')} style={styles.text} />
          </View>
        )}
        <TextView text={camera.name} numberOfLines={1} style={styles.name} />
      </Touch>
    </>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: palette.border,
    backgroundColor: '#000000',
  },
  touch: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, justifyContent: 'flex-end' },
  offline: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.xs },
  icon: { margin: 0 },
  text: { fontSize: fontSize.caption, color: '#FFFFFF' },
  name: {
    paddingHorizontal: space.s,
    paddingVertical: 2,
    fontSize: fontSize.caption,
    color: '#FFFFFF',
    backgroundColor: 'rgba(0, 0, 0, 0.55)',
  },
}));
