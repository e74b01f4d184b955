import { type ReactNode, useEffect } from 'react';
import { ScrollView, View } from 'react-native';
import { KEY_PERMISSION_SETTING_ADVANCED } from '../app/constants/roles';
import * as routes from '../app/constants/routes';
import { flashMessageShowError } from '../app/flash';
import { RootNavigator } from '../app/navigation/RootNavigator';
import { screens } from '../app/navigation/screens';
import type { DeviceRecord } from '../app/records';
import { appStore, useAppSelector } from '../app/store';
import { type TextKey, translate } from '../app/texts/translate';
import { HEIGHT_SCREEN } from '../app/theme/metrics';
import { makeStyles, useTheme } from '../app/theme/theme';
import { fontSize, radius, space, TOUCH } from '../app/theme/tokens';
import { useBluetooth } from '../bluetooth/useBluetooth';
import { BarButton } from '../components/BarButton';
import { CameraView, canLinkCamera } from '../components/CameraView';
import { Card } from '../components/Card';
import { IconView } from '../components/IconView';
import { LoadingViewSmall } from '../components/LoadingViewSmall';
import { NotifyBanner } from '../components/NotifyBanner';
import { getLevelWifiImgRequireOfDevice } from '../components/pictures/signals';
import { ScreenFrame } from '../components/ScreenFrame';
import { TextView } from '../components/TextView';
import { Touch } from '../components/Touch';
import { askForState } from '../device/askForState';
import { changeDevice } from '../device/changes';
import { checkOnline } from '../device/DeviceStatus';
import { FunctionCustom } from '../device/FunctionCustom';
import { getDeviceById } from '../device/lookup';
import { checkAllowByPermission, isOwenDevice } from '../device/rights';

declare module '../app/records' {
  interface DeviceRecord {
    /** The screen of a door, gate or lock shows its camera. Doors and gates do so until somebody hides it. */
    isShowCamera?: boolean;
    // warnings that the person does not want to see
    hide_pass_door?: boolean;
    hide_pass_gate?: boolean;
    hide_door_height?: boolean;
    hide_lock_door?: boolean;
    hide_pin_low?: boolean;
  }
}

/** May he change its settings? Says so when he may not. */
export const mayAdvance = (device: DeviceRecord) =>
  checkAllowByPermission(device, KEY_PERMISSION_SETTING_ADVANCED, true);
const change = (device: DeviceRecord, fields: Partial<DeviceRecord>) =>
  appStore.dispatch(changeDevice(device, fields));

/** Its camera takes the place of its picture. */
const showsCamera = ({ camera_info, isShowCamera }: DeviceRecord) =>
  !!camera_info && isShowCamera !== false;

interface EntranceFrameProps {
  device: DeviceRecord;
  /** how it stands; its camera takes the place of that while the person wants it */
  picture: ReactNode;
  /** what has to be set up */
  warnings?: ReactNode;
  /** where it stands, in words */
  state: string;
  /** a way to it that others do not have */
  way?: ReactNode;
  /** what it can be told */
  children: ReactNode;
  hint?: string;
}

/** What the screens of doors and gates have in common: how the entrance stands, and the ways to it. */
export function EntranceFrame(props: EntranceFrameProps) {
  const { device, picture, warnings, state, way, children, hint } = props;
  const styles = useStyles();
  const { id } = device;
  useEffect(() => {
    const record = getDeviceById(id);
    if (record) askForState([record]);
  }, [id]);
  return (
    <ScreenFrame
      title={device.name}
      right={
        <BarButton
          icon="cog-outline"
          label={translate('entrance.settings')}
          onPress={() =>
            RootNavigator.navigate(routes.KEY_NAME_DETAIL_DOOR, { deviceId: device.id })
          }
        />
      }
    >
      <ScrollView contentContainerStyle={styles.page}>
        <View>
          {showsCamera(device) && device.camera_info ? (
            <CameraView camera={device.camera_info} height={HEIGHT_SCREEN / 3} />
          ) : (
            picture
          )}
          {/* They take no room from the buttons below, however many there are. */}
          <ScrollView
            nestedScrollEnabled
            style={styles.warnings}
            contentContainerStyle={styles.warningList}
          >
            {warnings}
          </ScrollView>
        </View>
        <TextView
          aria-live="polite"
          text={checkOnline(device) ? state : translate('offline')}
          style={styles.state}
        />
        <Ways device={device}>{way}</Ways>
        <Card style={styles.card}>{children}</Card>
        {hint ? <TextView text={hint} style={styles.hint} /> : null}
      </ScrollView>
    </ScreenFrame>
  );
}

type Notice =
  'hide_pass_door' | 'hide_pass_gate' | 'hide_door_height' | 'hide_lock_door' | 'hide_pin_low';

interface EntranceWarningProps {
  device: DeviceRecord;
  text: TextKey;
  /** remembers that the person does not want to see it */
  hiddenBy: Notice;
  color: string;
  onPress?: () => void;
}

/** Something about a door or gate that waits to be set up. */
export function EntranceWarning({ device, text, hiddenBy, color, onPress }: EntranceWarningProps) {
  if (device[hiddenBy]) return null;
  return (
    <NotifyBanner
      icon="cog-outline"
      text={translate(text)}
      style={{ backgroundColor: color }}
      isIconHide
      onPressHide={() => change(device, { [hiddenBy]: true })}
      onPress={onPress}
    />
  );
}

/** The ways by which the phone reaches it, and the people and the camera that look at it. */
function Ways({ device, children }: { device: DeviceRecord; children: ReactNode }) {
  const palette = useTheme();
  const styles = useStyles();
  const { isConnected, isProcessing, startScan } = useBluetooth(device);
  const hasNetwork = useAppSelector((state) => !!state.socket.socket?.isConnected());
  const isReached = checkOnline(device) && hasNetwork;
  const mayShare = isOwenDevice(device);
  const isShown = showsCamera(device);
  const showCamera = () => {
    if (device.camera_info) change(device, { isShowCamera: !isShown });
    else if (mayAdvance(device))
      RootNavigator.navigate(routes.KEY_NAME_CAMERA_LIST_TO_DEVICE, { deviceId: device.id });
  };
  return (
    <View style={styles.ways}>
      <IconView
        image={getLevelWifiImgRequireOfDevice(device)}
        iconSize={22}
        iconColor={isReached ? palette.main : palette.iconDeviceOffline}
        iconStyle={styles.icon}
      />
      {FunctionCustom.isTypeDoorOnlyWifi(device.root_type) ? null : isProcessing ? (
        <View style={styles.way}>
          <LoadingViewSmall aria-label={translate('tile.connecting')} />
        </View>
      ) : (
        <Way
          icon="bluetooth"
          label={translate(isConnected ? 'entrance.endBluetooth' : 'entrance.useBluetooth')}
          color={isConnected ? palette.iconDeviceOn : palette.iconDeviceOff}
          // Bluetooth is what there is to try when the device cannot be reached.
          ring={isReached ? undefined : isConnected ? palette.main : palette.door.warning}
          onPress={startScan}
        />
      )}
      {children}
      {screens.has(routes.KEY_NAME_SHARE_DEVICE) ? (
        <Way
          icon="share-variant-outline"
          label={translate('share')}
          color={mayShare ? palette.icon : palette.iconDeviceOffline}
          onPress={() =>
            mayShare
              ? RootNavigator.navigate(routes.KEY_NAME_SHARE_DEVICE, { deviceId: device.id })
              : flashMessageShowError(translate('errorShareMessage'))
          }
        />
      ) : null}
      {device.camera_info || canLinkCamera() ? (
        <Way
          icon={isShown ? 'image-outline' : 'cctv'}
          label={translate(isShown ? 'entrance.showPicture' : 'entrance.showCamera')}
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
  /** A press that is under way can be taken back. */
  isBusy?: boolean;
  onPress: () => void;
}

export function Way({ icon, label, color, ring, isBusy, onPress }: WayProps) {
  const styles = useStyles();
  return (
    <Touch
      aria-label={label}
      aria-busy={isBusy}
      onPress={onPress}
      style={[styles.way, ring ? { borderWidth: 1.5, borderColor: ring } : null]}
    >
      {isBusy ? (
        <LoadingViewSmall />
      ) : (
        <IconView icon={icon} iconSize={22} iconColor={color} iconStyle={styles.icon} />
      )}
    </Touch>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { padding: space.l, paddingBottom: space.xxxl, gap: space.m },
  warnings: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    maxHeight: '100%',
    pointerEvents: 'box-none',
  },
  warningList: { gap: space.s, padding: space.m },
  state: { textAlign: 'center', fontSize: fontSize.subtitle, color: palette.textSubTitle },
  hint: { textAlign: 'center', fontSize: fontSize.small, color: palette.textSubTitle },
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
