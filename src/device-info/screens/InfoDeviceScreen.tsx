import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { BarButton } from '../../components/BarButton';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { PullToRefresh } from '../../components/PullToRefresh';
import { ScreenFrame } from '../../components/ScreenFrame';
import { askForState } from '../../device/askForState';
import { familyOf } from '../../device/family';
import { checkShowNotifyDeviceOffline } from '../../device/helpers';
import { getDeviceById } from '../../device/lookup';
import { ActionRows, NotifyRow } from '../parts/ActionRows';
import { ControlBluetoothView } from '../parts/ControlBluetoothView';
import { type Dialog, Dialogs } from '../parts/Dialogs';
import { GeneralRows } from '../parts/GeneralRows';
import { HeaderCard } from '../parts/HeaderCard';
import { InfoCard } from '../parts/InfoCard';
import { useHolders } from '../useHolders';

/** `isAllLed`: the page stands for all lamps of a LED driver, not for one of them. */
type InfoRoute = DeviceRoute<{ isAllLed?: boolean }>;

/** The page of one device: what can be set on it, and what is known of it. */
export const InfoDeviceScreen = ({ route }: InfoRoute) => (
  <IfDevice route={route}>
    {(device) => <Page device={device} isAllLed={route.params.isAllLed === true} />}
  </IfDevice>
);

function Page({ device, isAllLed }: { device: DeviceRecord; isAllLed: boolean }) {
  const palette = useTheme();
  const insets = useSafeAreaInsets();
  const { holders, reload } = useHolders(device);
  const [refreshes, setRefreshes] = useState(0);
  const [isLoading, setLoading] = useState(false);
  const [dialog, setDialog] = useState<Dialog>();
  const info = familyOf(device.root_type)?.info ?? {};
  const page = { isAllLed };

  const { id } = device;
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again with every refresh
  useEffect(() => {
    const record = getDeviceById(id);
    if (record) askForState([record]);
  }, [id, refreshes]);

  const refresh = async () => {
    setRefreshes((count) => count + 1);
    setLoading(true);
    await reload();
    setLoading(false);
  };
  return (
    <ScreenFrame
      title={translate('detailDevice')}
      right={
        <BarButton
          icon="trash-can-outline"
          color={palette.red}
          label={translate('deleteDevice')}
          onPress={() => setDialog('delete')}
        />
      }
    >
      <ScrollView
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        refreshControl={<PullToRefresh refreshing={isLoading} onRefresh={refresh} />}
        contentContainerStyle={[styles.content, { paddingBottom: space.xxl + insets.bottom }]}
      >
        <HeaderCard
          device={device}
          onRename={() => setDialog('rename')}
          onChangeIcon={() => setDialog('icon')}
        />
        <InfoCard>
          <ActionRows
            device={device}
            info={info}
            page={page}
            shared={holders.shared}
            onShare={reload}
          />
        </InfoCard>
        {info.sections?.(device, page).map((load, index) => {
          const Section = load();
          return (
            // biome-ignore lint/suspicious/noArrayIndexKey: a section keeps its place
            <InfoCard key={index}>
              <Section device={device} refreshes={refreshes} />
            </InfoCard>
          );
        })}
        {info.canNotifyOffline !== false && checkShowNotifyDeviceOffline(device) ? (
          <InfoCard>
            <NotifyRow device={device} />
          </InfoCard>
        ) : null}
        <InfoCard>
          <GeneralRows
            device={device}
            refreshes={refreshes}
            holders={holders}
            onShare={reload}
            onMove={() => setDialog('room')}
          />
        </InfoCard>
      </ScrollView>
      {info.hasBluetoothButton ? <ControlBluetoothView device={device} /> : null}
      <Dialogs device={device} open={dialog} onClose={() => setDialog(undefined)} />
    </ScreenFrame>
  );
}

const styles = StyleSheet.create({ content: { gap: 10, paddingTop: space.s } });
