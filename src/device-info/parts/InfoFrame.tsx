import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { PullToRefresh } from '../../components/fetched/PullToRefresh';
import { BarButton } from '../../components/pages/BarButton';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { mayRemove } from '../../device/rights';
import { type Holders, useHolders } from '../useHolders';
import { type Dialog, Dialogs } from './Dialogs';

export interface InfoPage {
  /** grows when the person pulls the page down */
  refreshes: number;
  holders: Holders;
  ask: (dialog: Dialog) => void;
}

interface InfoFrameProps {
  device: DeviceRecord;
  title: TextKey;
  /** The device can be removed on another page: here the bin would stand where the button was that led here. */
  isWithoutBin?: boolean;
  /** floats over the page */
  button?: ReactNode;
  children: (page: InfoPage) => ReactNode;
}

/** The last row comes to stand above the button that floats over the page. */
const BELOW_BUTTON = 100;

/** A page about one device, on which the device can be removed. */
export function InfoFrame({ device, title, isWithoutBin, button, children }: InfoFrameProps) {
  const palette = useTheme();
  const insets = useSafeAreaInsets();
  const { holders, reload } = useHolders(device);
  const [refreshes, setRefreshes] = useState(0);
  const [isLoading, setLoading] = useState(false);
  const [dialog, setDialog] = useState<Dialog>();

  const refresh = async () => {
    setRefreshes((count) => count + 1);
    setLoading(true);
    await reload();
    setLoading(false);
  };
  return (
    <ScreenFrame
      title={translate(title)}
      right={
        mayRemove(device) && !isWithoutBin ? (
          <BarButton
            icon="trash-can-outline"
            color={palette.red}
            label={translate('deleteDevice')}
            onPress={() => setDialog('delete')}
          />
        ) : undefined
      }
    >
      <ScrollView
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        refreshControl={<PullToRefresh refreshing={isLoading} onRefresh={refresh} />}
        contentContainerStyle={[
          styles.content,
          { paddingBottom: (button ? BELOW_BUTTON : space.xxl) + insets.bottom },
        ]}
      >
        {children({ refreshes, holders, ask: setDialog })}
      </ScrollView>
      {button}
      <Dialogs device={device} open={dialog} onClose={() => setDialog(undefined)} />
    </ScreenFrame>
  );
}

const styles = StyleSheet.create({ content: { gap: 10, paddingTop: space.s } });
