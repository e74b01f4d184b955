import { ScrollView, StyleSheet } from 'react-native';
import type { DeviceRecord } from '../../app/records';
import { space } from '../../app/theme/tokens';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { familyOf } from '../../device/family';
import { useOnBench } from '../../staff/checks/useOnBench';
import { ReleaseSteps } from '../../staff/station/ReleaseSteps';
import { LevelsView } from '../presence/LevelsView';

interface CalibRoute {
  /** a radar that still belongs to the factory's account */
  route: { params: { device: DeviceRecord } };
}

/** Staff check a radar here, give it its label and let it go. They read Vietnamese. */
export function RadaCalibScreen({ route: { params } }: CalibRoute) {
  const device = useOnBench(params.device);
  const Panel = familyOf(device.root_type)?.trial?.panel?.();
  return (
    <ScreenFrame title="Biểu đồ">
      <ScrollView contentContainerStyle={styles.page}>
        {Panel ? <Panel device={device} /> : null}
        <ReleaseSteps device={device} />
        <LevelsView radar={device} />
      </ScrollView>
    </ScreenFrame>
  );
}

const styles = StyleSheet.create({ page: { padding: space.l, gap: space.l } });
