import { ScrollView, StyleSheet } from 'react-native';
import { space } from '../../app/theme/tokens';
import { ScreenFrame } from '../../components/ScreenFrame';
import { familyOf } from '../../device/family';
import type { OnTrial } from '../../device/trial';
import type { TrialRoute } from '../checks/CheckPage';
import { useOnBench } from '../checks/useOnBench';
import { ReleaseSteps } from './ReleaseSteps';

/** The last station of a product: what is left to try of it, its label, its firmware, and the way out. */
export function CalibSwScreen({ route: { params } }: TrialRoute) {
  return (
    <ScreenFrame title="Calib Công tắc">
      {params.deviceTest ? <Station {...params} deviceTest={params.deviceTest} /> : null}
    </ScreenFrame>
  );
}

type StationProps = OnTrial & { deviceTest: NonNullable<OnTrial['deviceTest']> };

function Station({ deviceTest, loadData }: StationProps) {
  const device = useOnBench(deviceTest);
  const Panel = familyOf(device.root_type)?.trial?.panel?.();
  return (
    <ScrollView contentContainerStyle={styles.page}>
      {Panel ? <Panel device={device} /> : null}
      <ReleaseSteps device={device} loadData={loadData} />
    </ScrollView>
  );
}

const styles = StyleSheet.create({ page: { padding: space.l, gap: space.xl } });
