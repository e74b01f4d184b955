import { ScrollView } from 'react-native';
import { space } from '../../app/theme/tokens';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { LevelsView } from './LevelsView';

/** For whoever wants to know why a radar sees somebody, or does not. */
export const MultiLineChartDebugRadaScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>
    {(device) => (
      <ScreenFrame title={device.name}>
        <ScrollView contentContainerStyle={{ padding: space.l, gap: space.l }}>
          <LevelsView radar={device} />
        </ScrollView>
      </ScreenFrame>
    )}
  </IfDevice>
);
