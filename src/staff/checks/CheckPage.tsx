import type { ComponentType, ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { KEY_SCREEN_CALIB_SW } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import type { OnTrial, TrialScreen } from '../../device/trial';
import { useOnBench } from './useOnBench';

/** What the screens of the test bench are opened with. */
interface TrialRoute {
  route: { params: OnTrial };
}

/** What a check is drawn of. */
export interface CheckProps {
  /** as it has reported by now */
  device: DeviceRecord;
  trial: OnTrial;
}

/** The screen of a check. */
export function checkScreen(Check: ComponentType<CheckProps>) {
  return ({ route: { params } }: TrialRoute) => (
    <Check device={useOnBench(params.deviceTest)} trial={params} />
  );
}

interface CheckPageProps {
  title: string;
  /** with which this screen was opened, and the next one is */
  trial: OnTrial;
  /** All that counts has passed: the device may go on. */
  isPassed: boolean;
  /** the last station, when left out */
  next?: TrialScreen;
  /** Staff may go on whatever the device has found. */
  canSkip?: boolean;
  children: ReactNode;
}

/** What a device has found of itself, and the way to its next station. */
export function CheckPage(props: CheckPageProps) {
  const { title, trial, isPassed, next = KEY_SCREEN_CALIB_SW, canSkip, children } = props;
  const palette = useTheme();
  const styles = useStyles();
  return (
    <ScreenFrame
      title={title}
      right={
        canSkip ? (
          <Touch
            aria-label="Bỏ qua"
            onPress={() => RootNavigator.replace(KEY_SCREEN_CALIB_SW, trial)}
            style={styles.skip}
          >
            <TextView text="Bỏ qua" style={styles.skipText} />
            <IconView
              icon="chevron-double-right"
              iconSize={20}
              iconColor={palette.main}
              iconStyle={styles.skipIcon}
            />
          </Touch>
        ) : null
      }
      action={{
        text: 'Tiếp theo',
        disabled: !isPassed,
        onPress: () => RootNavigator.replace(next, trial),
      }}
    >
      <ScrollView contentContainerStyle={styles.page} style={styles.list}>
        {children}
      </ScrollView>
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  list: { flex: 1 },
  page: { padding: space.l, gap: space.s },
  skip: { flexDirection: 'row', alignItems: 'center', minHeight: TOUCH, paddingRight: space.s },
  skipText: { color: palette.main, textDecorationLine: 'underline' },
  skipIcon: { margin: 0 },
}));
