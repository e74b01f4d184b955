import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { KEY_PERMISSION_SETTING_ADVANCED } from '../../app/constants/roles';
import {
  KEY_INFO_DEVICE,
  KEY_NAME_CAMERA_LIST_TO_DEVICE,
  KEY_NAME_SHARE_DEVICE,
} from '../../app/constants/routes';
import { flashMessageShowError } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { HEIGHT_SCREEN } from '../../app/theme/metrics';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, radius, space, TOUCH } from '../../app/theme/tokens';
import { BarButton } from '../../components/BarButton';
import { CameraView, canLinkCamera } from '../../components/CameraView';
import { IconView } from '../../components/IconView';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { changeDevice } from '../../device/changes';
import { checkAllowByPermission, isOwenDevice } from '../../device/rights';

interface LockFrameProps {
  lock: DeviceRecord;
  /** the button that opens it, a small one under the picture of a camera */
  button: (isSmall: boolean) => ReactNode;
  children: ReactNode;
}

/** What the screens of all locks have in common: the button, the camera before the door, the ways to the rest. */
export function LockFrame({ lock, button, children }: LockFrameProps) {
  const styles = useStyles();
  const camera = lock.isShowCamera ? lock.camera_info : undefined;
  return (
    <ScreenFrame
      title={lock.name || '__'}
      right={
        <BarButton
          icon="cog-outline"
          label={translate('slock.settings')}
          onPress={() => RootNavigator.navigate(KEY_INFO_DEVICE, { deviceId: lock.id })}
        />
      }
    >
      <ScrollView contentContainerStyle={styles.page}>
        {camera ? <CameraView camera={camera} height={HEIGHT_SCREEN / 3} /> : null}
        {button(!!camera)}
        {children}
        <Ways lock={lock} />
      </ScrollView>
    </ScreenFrame>
  );
}

function Ways({ lock }: { lock: DeviceRecord }) {
  const styles = useStyles();
  const isOwner = isOwenDevice(lock);
  const share = () =>
    isOwner
      ? RootNavigator.navigate(KEY_NAME_SHARE_DEVICE, { deviceId: lock.id })
      : flashMessageShowError(translate('noOwenDevice'));
  const showCamera = () => {
    if (lock.camera_info)
      appStore.dispatch(changeDevice(lock, { isShowCamera: !lock.isShowCamera }));
    else if (checkAllowByPermission(lock, KEY_PERMISSION_SETTING_ADVANCED, true))
      RootNavigator.navigate(KEY_NAME_CAMERA_LIST_TO_DEVICE, { deviceId: lock.id });
  };
  return (
    <View style={styles.ways}>
      <Way
        icon="share-variant-outline"
        label={translate('share')}
        isQuiet={!isOwner}
        onPress={share}
      />
      {lock.camera_info || canLinkCamera() ? (
        <Way
          icon={lock.isShowCamera ? 'image-outline' : 'cctv'}
          label={translate(lock.isShowCamera ? 'slock.hideCamera' : 'slock.showCamera')}
          onPress={showCamera}
        />
      ) : null}
    </View>
  );
}

interface WayProps {
  icon: string;
  label: string;
  isQuiet?: boolean;
  onPress: () => void;
}

function Way({ icon, label, isQuiet, onPress }: WayProps) {
  const palette = useTheme();
  const styles = useStyles();
  return (
    <Touch aria-label={label} onPress={onPress} style={styles.way}>
      <View style={[styles.disc, isQuiet && { opacity: 0.5 }]}>
        <IconView icon={icon} iconSize={22} iconColor={palette.icon} iconStyle={{ margin: 0 }} />
      </View>
      <TextView text={label} numberOfLines={2} style={styles.caption} />
    </Touch>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { padding: space.l, paddingBottom: space.xxxl, gap: space.l },
  ways: { flexDirection: 'row', justifyContent: 'center', gap: space.xl },
  way: { width: 88, alignItems: 'center', gap: space.xs },
  disc: {
    width: TOUCH + 4,
    height: TOUCH + 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: palette.item,
  },
  caption: { textAlign: 'center', fontSize: fontSize.small, color: palette.textSubTitle },
}));
