import type { Ref } from 'react';
import {
  KEY_NAME_CHANGE_BACKGROUND,
  KEY_NAME_NOTIFY_CENTER,
  KEY_SELECT_DEVICE_ATM,
  KEY_SELECT_DEVICE_DOOR,
  KEY_SELECT_DEVICE_TEMPERATURE,
} from '../../app/constants/routes';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { currentHouse, currentUser } from '../../app/session';
import { type HeaderSlot, setShowHomeAtm, setShowHomeDoor } from '../../app/slices/setting';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius } from '../../app/theme/tokens';
import { CustomSwitch } from '../../components/CustomSwitch';
import { IconView } from '../../components/IconView';
import { SvgRegistry } from '../../components/pictures/SvgRegistry';
import { AppBottomSheetMenu } from '../../components/sheets/AppBottomSheetMenu';
import type { MenuEntry } from '../../components/sheets/menuCards';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { TextView } from '../../components/TextView';
import { setHeaderDeviceStatus } from '../../device/changes';
import { connectTcpByNetAppKey } from '../../device/lan/lanMode';
import {
  disconnectTcpSuccess,
  STATE_CONNECT_TCP_BEGIN,
  setStateConnectingTcp,
} from '../../device/lan/slices';
import { isOwenHouse } from '../../device/rights';

const { dispatch, getState } = appStore;
const pictures = SvgRegistry.Home;

/** What the home screen shows is up to the owner of the house. */
const asOwner = (act: () => void) => () =>
  isOwenHouse() ? act() : flashMessageShowWarning(translate('noAdmin'));

const choose = (route: string, { data }: HeaderSlot) =>
  asOwner(() => RootNavigator.navigate(route, { root_id: data?.root_id ?? null }));

/** Shows or hides a device at the top of the home screen, once the server has taken it. */
async function toggle(
  slot: HeaderSlot,
  isShow: boolean,
  show: (slot: HeaderSlot) => { type: string },
) {
  const token = currentUser()?.token_id;
  const house = currentHouse();
  if (!token || !house || !slot.data) return;
  try {
    await setHeaderDeviceStatus(token, house.id, slot.data.root_id, isShow);
    if (equalVal(currentHouse()?.id, house.id)) dispatch(show({ ...slot, isShow }));
  } catch (error) {
    flashMessageShowError(error);
  }
}

/** Enters or leaves LAN mode. */
export function onConnectLan() {
  if (getState().tcp.socket) {
    flashMessageShowWarning(translate('gateway.tcpDisconnected'));
    dispatch(disconnectTcpSuccess());
  } else {
    dispatch(setStateConnectingTcp(STATE_CONNECT_TCP_BEGIN));
    dispatch(connectTcpByNetAppKey());
  }
}

function pressLan() {
  if (getState().tcp.state === STATE_CONNECT_TCP_BEGIN)
    flashMessageShowWarning(translate('connectingDeviceGetData'));
  else onConnectLan();
}

const Chevron = () => <IconView icon="menu-right" iconColor={useTheme().textHind} />;

/** The number of unread notices, in a circle that holds two digits. */
function Unread({ count }: { count: number }) {
  const styles = useStyles();
  return <TextView text={count > 99 ? '99+' : count} style={styles.unread} />;
}

/** What the home screen shows, and how the phone reaches the house. */
export function BottomSheetOptions({ ref }: { ref: Ref<SheetHandle> }) {
  const atm = useAppSelector((state) => state.setting.showHomeATM);
  const ths = useAppSelector((state) => state.setting.showHomeThs);
  const door = useAppSelector((state) => state.setting.showHomeDoor);
  const isLanMode = useAppSelector((state) => !!state.tcp.socket);
  const unread = useAppSelector((state) =>
    Number.parseInt(String(state.notification.numNotificationNotRead), 10),
  );

  const shown = (slot: HeaderSlot, label: string, show: Parameters<typeof toggle>[2]) =>
    slot.data ? (
      <CustomSwitch
        size="small"
        aria-label={label}
        value={slot.isShow}
        onValueChange={(isShow) => asOwner(() => toggle(slot, isShow, show))()}
      />
    ) : (
      <Chevron />
    );
  const items: MenuEntry[] = [
    {
      title: translate('showAptomat'),
      subtitle: atm.data?.device_name ?? translate('noAptomat'),
      svgComponent: pictures.atm,
      onPress: choose(KEY_SELECT_DEVICE_ATM, atm),
      right: shown(atm, translate('showAptomat'), setShowHomeAtm),
    },
    {
      title: `${translate('temperature')} - ${translate('humidity')}`,
      subtitle:
        (equalVal(ths.data?.status, 1) && ths.data?.device_name) || translate('currentLocation'),
      svgComponent: pictures.ths,
      onPress: choose(KEY_SELECT_DEVICE_TEMPERATURE, ths),
    },
    {
      title: translate('showDoorHome'),
      subtitle: door.data?.device_name ?? translate('noDoor'),
      svgComponent: pictures.door,
      onPress: choose(KEY_SELECT_DEVICE_DOOR, door),
      right: shown(door, translate('showDoorHome'), setShowHomeDoor),
    },
    {
      title: translate('notificationText'),
      svgComponent: pictures.notification,
      onPress: () => RootNavigator.navigate(KEY_NAME_NOTIFY_CENTER),
      right: unread > 0 ? <Unread count={unread} /> : undefined,
    },
    {
      title: translate('coverPhoto'),
      svgComponent: pictures.changephoto,
      onPress: () => RootNavigator.navigate(KEY_NAME_CHANGE_BACKGROUND),
    },
    {
      title: translate('configDeviceLan'),
      subtitle: isLanMode ? translate('hsv2.connected') : '',
      svgComponent: pictures.server,
      onPress: pressLan,
    },
  ];
  return <AppBottomSheetMenu ref={ref} title={translate('selectText')} items={items} />;
}

const useStyles = makeStyles((palette) => ({
  unread: {
    minWidth: 20,
    lineHeight: 20,
    paddingHorizontal: 4,
    borderRadius: radius.round,
    overflow: 'hidden',
    textAlign: 'center',
    fontSize: fontSize.caption,
    fontWeight: fontWeight.bold,
    color: palette.white,
    backgroundColor: palette.btnRed,
  },
}));
