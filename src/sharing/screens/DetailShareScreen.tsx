import { useEffect, useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { confirm } from '../../app/alert';
import { KEY_ADD_USER_LIMIT } from '../../app/constants/routes';
import { flashMessageShowError } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord, UserRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { BarButton } from '../../components/BarButton';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { LoadingViewSmall } from '../../components/LoadingViewSmall';
import { Message } from '../../components/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../components/ScreenFrame';
import { periodText } from '../parts/PeriodRow';
import { PersonRow } from '../parts/PersonRow';
import { getListInfoUsers, type Period, removeUserFromPeriod, usePeriod } from '../timeLimits';

/** Whom certain hours of a door or gate limit. */
export const DetailShareScreen = ({ route }: DeviceRoute<Period>) => (
  <IfDevice route={route}>{(device) => <Page {...route.params} device={device} />}</IfDevice>
);

function Page({ device, ...hours }: Period & { device: DeviceRecord }) {
  const palette = useTheme();
  const period = usePeriod(device, hours);
  const [users, setUsers] = useState<UserRecord[]>();
  const ids = JSON.stringify(period.user);
  useEffect(() => {
    getListInfoUsers(ids).then(setUsers, flashMessageShowError);
  }, [ids]);

  const remove = async ({ id, name }: UserRecord) => {
    const isSure = await confirm({
      title: translate('deleteLimitedUserLimited'),
      message: translate('deleteLimitedTimeUser', { user: name }),
      ok: translate('delete'),
      cancel: translate('cancel'),
      destructive: true,
    });
    if (!isSure) return;
    try {
      await removeUserFromPeriod(device, period, id);
    } catch (error) {
      flashMessageShowError(error);
    }
  };

  return (
    <ScreenFrame
      title={`${translate('time')}: ${periodText(period)}`}
      right={
        <BarButton
          icon="plus"
          label={translate('addPeopleToTimePeriod')}
          onPress={() =>
            RootNavigator.navigate(KEY_ADD_USER_LIMIT, {
              deviceId: device.id,
              time_start: period.time_start,
              time_end: period.time_end,
            })
          }
        />
      }
    >
      <FlatList
        data={users ?? []}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item: user }) => (
          <PersonRow person={user}>
            <BarButton
              icon="trash-can-outline"
              color={palette.red}
              label={`${translate('deleteLimitedUserLimited')}: ${user.name}`}
              onPress={() => remove(user)}
            />
          </PersonRow>
        )}
        ListEmptyComponent={
          users ? (
            <Message picture={ImageRegistry.noData} text={translate('thisTimeNoOne')} />
          ) : (
            <LoadingViewSmall />
          )
        }
        contentContainerStyle={styles.list}
      />
    </ScreenFrame>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, gap: space.m, padding: space.l },
});
