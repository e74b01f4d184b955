import { type ReactNode, useEffect } from 'react';
import { ScrollView, View } from 'react-native';
import { KEY_PERMISSION_SETTING_ADVANCED } from '../../app/constants/roles';
import * as routes from '../../app/constants/routes';
import { flashMessageShowError } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { screens } from '../../app/navigation/screens';
import type { DeviceRecord } from '../../app/records';
import { ApiUrlTable } from '../../app/server/urls';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { HEIGHT_SCREEN } from '../../app/theme/metrics';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, radius, space, TOUCH } from '../../app/theme/tokens';
import { useBluetooth } from '../../bluetooth/useBluetooth';
import { BarButton } from '../../components/BarButton';
import { Card } from '../../components/Card';
import { IconView } from '../../components/IconView';
import { LoadingViewSmall } from '../../components/LoadingViewSmall';
import { NotifyBanner } from '../../components/NotifyBanner';
import { getLevelWifiImgRequireOfDevice } from '../../components/pictures/signals';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { askForState } from '../../device/askForState';
import { changeDevice } from '../../device/changes';
import { checkOnline } from '../../device/DeviceStatus';
import { getDeviceById } from '../../device/lookup';
import { checkAllowByPermission, isOwenDevice } from '../../device/rights';
import { hasPassword } from '../commands';
import { CameraView, canLinkCamera } from './CameraView';
import { GatePhotoButton } from './GatePhotoButton';
import { GatePicture } from './GatePicture';

declare module '../../app/records' {
  interface DeviceRecord {
    /** the person has closed the warning that a gate has no password */
    hide_pass_gate?: boolean;
    /** the screen of a door or gate shows its camera in place of its picture */
    isShowCamera?: boolean;
  }
}

const mayAdvance = (gate: DeviceRecord) =>
  checkAllowByPermission(gate, KEY_PERMISSION_SETTING_ADVANCED, true);
const change = (gate: DeviceRecord, fields: Partial<DeviceRecord>) =>
  appStore.dispatch(changeDevice(gate, fields));

interface GateFrameProps {
  gate: DeviceRecord;
  /** how far each wing is open, in percent */
  positions: readonly number[];
  state: string;
  /** what it can be told */
  children: ReactNode;
}

/** What the screens of all gates have in common: how the gate stands, and the ways to it. */
export function GateFrame({ gate, positions, state, children }: GateFrameProps) {
  const styles = useStyles();
  const { id } = gate;
  useEffect(() => {
    const record = getDeviceById(id);
    if (record) askForState([record]);
  }, [id]);
  const height = HEIGHT_SCREEN / 3;
  return (
    <ScreenFrame
      title={gate.name}
      right={
        <BarButton
          icon="cog-outline"
          label={translate('blind.settings')}
          onPress={() => RootNavigator.navigate(routes.KEY_NAME_DETAIL_DOOR, { device: gate })}
        />
      }
    >
      <ScrollView contentContainerStyle={styles.page}>
        {gate.isShowCamera && gate.camera_info ? (
          <CameraView camera={gate.camera_info} height={height} />
        ) : (
          <View>
            <GatePicture
              positions={positions}
              photo={gate.gate_image?.value && ApiUrlTable.urlImage(gate.gate_image.value)}
            />
            <GatePhotoButton gate={gate} />
          </View>
        )}
        <PasswordWarning gate={gate} />
        <TextView text={checkOnline(gate) ? state : translate('offline')} style={styles.state} />
        <Ways gate={gate} />
        <Card style={styles.card}>{children}</Card>
      </ScrollView>
    </ScreenFrame>
  );
}

function PasswordWarning({ gate }: { gate: DeviceRecord }) {
  const styles = useStyles();
  if (hasPassword(gate) || gate.hide_pass_gate) return null;
  return (
    <NotifyBanner
      icon="cog-outline"
      text={translate('gate.txtWarningGatePasswordNotExits')}
      style={styles.warning}
      isIconHide
      onPressHide={() => change(gate, { hide_pass_gate: true })}
      onPress={() =>
        mayAdvance(gate) &&
        RootNavigator.navigate(routes.KEY_NAME_SETUP_PASSWORD_DOOR, { device: gate })
      }
    />
  );
}

/** The ways by which the phone reaches a gate, and the people and the camera that look at it. */
function Ways({ gate }: { gate: DeviceRecord }) {
  const palette = useTheme();
  const styles = useStyles();
  const { isConnected, isProcessing, startScan } = useBluetooth(gate);
  const hasNetwork = useAppSelector((state) => !!state.socket.socket?.isConnected());
  const isReached = checkOnline(gate) && hasNetwork;
  const mayShare = isOwenDevice(gate);
  const showCamera = () => {
    if (gate.camera_info) change(gate, { isShowCamera: !gate.isShowCamera });
    else if (mayAdvance(gate))
      RootNavigator.navigate(routes.KEY_NAME_CAMERA_LIST_TO_DEVICE, { device: gate });
  };
  return (
    <View style={styles.ways}>
      <IconView
        image={getLevelWifiImgRequireOfDevice(gate)}
        iconSize={22}
        iconColor={isReached ? palette.main : palette.iconDeviceOffline}
        iconStyle={styles.icon}
      />
      {isProcessing ? (
        <View style={styles.way}>
          <LoadingViewSmall aria-label={translate('tile.connecting')} />
        </View>
      ) : (
        <Way
          icon="bluetooth"
          label={translate(isConnected ? 'gate.endBluetooth' : 'gate.useBluetooth')}
          color={isConnected ? palette.iconDeviceOn : palette.iconDeviceOff}
          // Bluetooth is what there is to try when the gate cannot be reached.
          ring={isReached ? undefined : isConnected ? palette.main : palette.door.warning}
          onPress={startScan}
        />
      )}
      {screens.has(routes.KEY_NAME_SHARE_DEVICE) ? (
        <Way
          icon="share-variant-outline"
          label={translate('share')}
          color={mayShare ? palette.icon : palette.iconDeviceOffline}
          onPress={() =>
            mayShare
              ? RootNavigator.navigate(routes.KEY_NAME_SHARE_DEVICE, { device: gate })
              : flashMessageShowError(translate('errorShareMessage'))
          }
        />
      ) : null}
      {gate.camera_info || canLinkCamera() ? (
        <Way
          icon={gate.isShowCamera ? 'image-outline' : 'cctv'}
          label={translate(gate.isShowCamera ? 'gate.showPicture' : 'gate.showCamera')}
          color={palette.icon}
          onPress={showCamera}
        />
      ) : null}
    </View>
  );
}

interface WayProps {
  icon: string;
  label: string;
  color: string;
  ring?: string;
  onPress: () => void;
}

function Way({ icon, label, color, ring, onPress }: WayProps) {
  const styles = useStyles();
  return (
    <Touch
      aria-label={label}
      onPress={onPress}
      style={[styles.way, ring ? { borderWidth: 1.5, borderColor: ring } : null]}
    >
      <IconView icon={icon} iconSize={22} iconColor={color} iconStyle={styles.icon} />
    </Touch>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { padding: space.l, paddingBottom: space.xxxl, gap: space.m },
  state: { textAlign: 'center', fontSize: fontSize.subtitle, color: palette.textSubTitle },
  warning: { backgroundColor: palette.btnRed },
  ways: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.l },
  way: {
    width: TOUCH,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: palette.item,
  },
  icon: { margin: 0 },
  card: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-evenly',
    rowGap: space.l,
    paddingVertical: space.l,
    borderRadius: radius.l,
  },
}));
