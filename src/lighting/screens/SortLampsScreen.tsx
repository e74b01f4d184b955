import { useState } from 'react';
import { useGoBack } from '../../app/navigation/useGoBack';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { useIsTablet } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { type DeviceRoute, WithDevice } from '../../components/devices/WithDevice';
import { StoredForm } from '../../components/fetched/FetchedForm';
import { DragGrid } from '../../components/lists/DragGrid';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { useBusy } from '../../components/useBusy';
import { DEVICE_CARD_HEIGHT, DeviceCard } from '../../rooms/parts/DeviceCard';
import { LAMP_ORDER, sortLamps } from '../lampRecords';
import { useLamps } from '../ledNetwork';
import { CardCorner, RootBadge } from '../parts/LampCard';

/** Changes the order of the lamps in a network for everyone in the house. */
export const SortLampsScreen = ({ route }: DeviceRoute) => (
  <WithDevice route={route}>{(device) => <Sorting device={device} />}</WithDevice>
);

function Sorting({ device }: { device: DeviceRecord }) {
  const lamps = useLamps(device);
  const [moved, setMoved] = useState<DeviceRecord[]>();
  const goBack = useGoBack();
  const { isBusy: isSaving, run } = useBusy();
  const numColumns = useIsTablet() ? 3 : 2;
  const title = translate('sortText');
  const save = () =>
    run(async () => {
      if (moved) await sortLamps(moved);
      goBack();
    });
  return (
    <StoredForm title={title} data={moved ?? lamps} turn={LAMP_ORDER}>
      {(sorted) => (
        <ScreenFrame title={title} save={{ onPress: save, hasChanges: !!moved, isSaving }}>
          <DragGrid
            data={sorted}
            keyOf={({ id }) => id}
            labelOf={({ name }) => name}
            onSort={setMoved}
            numColumns={numColumns}
            itemHeight={DEVICE_CARD_HEIGHT}
            renderItem={(lamp) => (
              <DeviceCard device={lamp}>
                <CardCorner>
                  <RootBadge lamp={lamp} />
                </CardCorner>
              </DeviceCard>
            )}
            contentContainerStyle={{ flexGrow: 1, padding: space.m }}
          />
        </ScreenFrame>
      )}
    </StoredForm>
  );
}
