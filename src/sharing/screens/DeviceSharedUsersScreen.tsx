import { useCallback, useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { confirm } from '../../app/alert';
import {
  KEY_NAME_DEVICE_SHARE_ONE,
  KEY_NAME_SHARE_DOOR,
  KEY_NAME_SHARE_TIME_LIMIT,
} from '../../app/constants/routes';
import { KEY_ADD_SHARE_DOOR, KEY_UPDATE_SHARE_DOOR } from '../../app/constants/sharing';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { suggestionDone } from '../../app/suggestionDone';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { BarButton } from '../../components/BarButton';
import { NoEntries, usePull } from '../../components/FetchedView';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { MenuItem } from '../../components/MenuItem';
import { RightActionIcon } from '../../components/RightActionIcon';
import { ScreenFrame } from '../../components/ScreenFrame';
import { useFetched } from '../../components/useFetched';
import { FunctionCustom } from '../../device/FunctionCustom';
import { getDeviceRootByRootChild, getListDeviceDriverLedByRoot } from '../../device/helpers';
import { getListUserHasDevice } from '../../device/requests';
import { endShare } from '../ending';
import { ModalShareOneDevice } from '../parts/ModalShareOneDevice';
import { periodText } from '../parts/PeriodRow';
import { PermissionSettingModal } from '../parts/PermissionSettingModal';
import { PersonRow } from '../parts/PersonRow';
import { getListPermissionByDevice } from '../permissions';
import { loadSharedDevices, updateSharePermission } from '../requests';
import type { SharedUser } from '../slices';
import { getTimeShareUser, loadTimeLimits, useTimeLimits } from '../timeLimits';

type SharedUsersRoute = DeviceRoute<{
  /** The opener shows how many there are. */
  onLoadShare?: () => void;
  onDeleteSuccess?: () => void;
}>;

/** With whom a device is shared, and what each of them may do. */
export const DeviceSharedUsersScreen = ({ route }: SharedUsersRoute) => (
  <IfDevice route={route}>{(device) => <Page {...route.params} device={device} />}</IfDevice>
);

/** The lamps of a LED network are shared together, by the one that leads them. */
const leadsNet = (device: DeviceRecord) =>
  getListDeviceDriverLedByRoot(device).length > 1 &&
  getDeviceRootByRootChild(appStore.getState().room.room, device)?.id === device.id;

/** The keys that a person's record holds, as text or as a list. */
export function keysOf({ permission }: SharedUser): unknown[] {
  try {
    const keys = typeof permission === 'string' ? JSON.parse(permission) : permission;
    return Array.isArray(keys) ? keys : [];
  } catch {
    return [];
  }
}

interface PageProps {
  device: DeviceRecord;
  onLoadShare?: () => void;
  onDeleteSuccess?: () => void;
}

function Page({ device, onLoadShare, onDeleteSuccess }: PageProps) {
  const palette = useTheme();
  const [edited, setEdited] = useState<SharedUser>();
  const [isEditing, setIsEditing] = useState(false);
  const [isCodeShown, setIsCodeShown] = useState(false);
  const periods = useTimeLimits(device);
  const { id, root_type } = device;
  const hasHours = FunctionCustom.isSupportConfigLimitTimeAlarm(root_type);
  const hasRights = getListPermissionByDevice(device).length > 0;
  const isLamp = FunctionCustom.isTypeDriverLed(root_type);

  const load = useCallback(async () => {
    const people = (await getListUserHasDevice(id, 'share')) as SharedUser[];
    // The lamps of a network are taken back together, for which it has to be known who has which.
    if (isLamp) await loadSharedDevices();
    if (hasHours) await loadTimeLimits(id);
    return people;
  }, [id, isLamp, hasHours]);
  const users = useFetched(load);
  const reload = () => {
    onLoadShare?.();
    return users.reload();
  };
  const refreshControl = usePull(reload);

  const add = () =>
    hasHours
      ? RootNavigator.navigate(KEY_NAME_SHARE_DOOR, {
          deviceId: device.id,
          onLoadShare,
          type: KEY_ADD_SHARE_DOOR,
        })
      : RootNavigator.navigate(KEY_NAME_DEVICE_SHARE_ONE, {
          device,
          onBackPress: onLoadShare,
          isShareListLed: isLamp && leadsNet(device),
        });
  const save = async (keys: string[]) => {
    if (!edited) return;
    try {
      const { message } = await updateSharePermission(edited.id, id, keys);
      flashMessageShowSuccess(message);
      reload();
    } catch (error) {
      flashMessageShowError(error);
    }
  };
  const remove = async (user: SharedUser) => {
    const isSure = await confirm({
      title: translate('deleteSharedDevice'),
      message: translate('deleteSharedDeviceMessage', { device: device.name, user: user.name }),
      ok: translate('deleteSharedDevice'),
      cancel: translate('cancel'),
      destructive: true,
    });
    if (!isSure) return;
    try {
      await endShare(device, user.id);
      flashMessageShowSuccess(translate('deleteSharedSuccess'));
      appStore.dispatch(suggestionDone(device.root_id));
      reload();
      onDeleteSuccess?.();
    } catch (error) {
      flashMessageShowError(error);
    }
  };

  return (
    <ScreenFrame
      title={translate('share.people')}
      right={
        <BarButton
          icon="qrcode"
          label={translate('share.showCode')}
          onPress={() => setIsCodeShown(true)}
        />
      }
      action={{ text: translate('share.person'), onPress: add }}
    >
      <FlatList
        data={users.data ?? []}
        keyExtractor={(user) => String(user.id)}
        renderItem={({ item: user }) => (
          <PersonRow
            person={user}
            sub={
              hasHours
                ? `${translate('limitTimeDoor')} (${getTimeShareUser(periods, user.id).length})`
                : undefined
            }
            onPress={
              hasHours
                ? () =>
                    RootNavigator.navigate(KEY_NAME_SHARE_DOOR, {
                      deviceId: device.id,
                      onLoadShare,
                      type: KEY_UPDATE_SHARE_DOOR,
                      userParam: user,
                    })
                : undefined
            }
          >
            {hasRights ? (
              <BarButton
                icon="pencil-outline"
                color={palette.icon}
                label={translate('share.editPerson', { user: user.name })}
                onPress={() => {
                  setEdited(user);
                  setIsEditing(true);
                }}
              />
            ) : null}
            <BarButton
              icon="trash-can-outline"
              color={palette.red}
              label={translate('share.end', { name: device.name, user: user.name })}
              onPress={() => remove(user)}
            />
          </PersonRow>
        )}
        ListHeaderComponent={
          hasHours ? (
            <MenuItem
              icon="clock-outline"
              iconColor={palette.icon}
              text={translate('controlTimeLimit')}
              sub={periods.map(periodText).join(', ') || translate('noTimeLimit')}
              right={<RightActionIcon />}
              onPress={() =>
                RootNavigator.navigate(KEY_NAME_SHARE_TIME_LIMIT, {
                  deviceId: device.id,
                  isEdit: true,
                })
              }
              style={[styles.hours, { backgroundColor: palette.item }]}
            />
          ) : null
        }
        ListEmptyComponent={<NoEntries of={users} text={translate('notSharedWithAnyone')} />}
        refreshControl={refreshControl}
        contentContainerStyle={styles.list}
      />
      <PermissionSettingModal
        visible={isEditing}
        device={device}
        prePermission={edited ? keysOf(edited) : []}
        onClose={() => setIsEditing(false)}
        onUpdate={save}
      />
      <ModalShareOneDevice
        isVisible={isCodeShown}
        device={device}
        onHind={() => setIsCodeShown(false)}
        onShareSuccess={reload}
      />
    </ScreenFrame>
  );
}

const styles = StyleSheet.create({
  hours: { minHeight: 60, borderRadius: radius.m },
  list: { flexGrow: 1, gap: space.m, padding: space.l },
});
