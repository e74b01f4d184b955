import { useRef } from 'react';
import { ScrollView, View } from 'react-native';
import { ROOT_TYPE_STAIR_SENSOR, ROOT_TYPE_ZEL_R6 } from '../../app/constants/kinds';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { useAppSelector } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { getLocalNameByPeripheral } from '../../bluetooth/adverts';
import { InfoRow } from '../../components/InfoRow';
import { LoadingView } from '../../components/LoadingView';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import { FunctionCustom } from '../../device/FunctionCustom';
import { isUserAdmin } from '../../device/rights';
import type { Peripheral } from '../../platform/bluetooth/types';
import { getFwByType } from '../catalogue';
import { BottomSheetFwVersion, type FirmwareSheet } from '../parts/BottomSheetFwVersion';
import { ProgressBar } from '../parts/ProgressBar';
import { useUpdate } from '../parts/useUpdate';
import { updateNearby } from '../phone/updateByPhone';
import type { FirmwareVersionInfo } from '../slices';

interface Sort {
  kind: string;
  name: TextKey;
  title: TextKey;
  steps: readonly TextKey[];
  /** Is this one of them, in its update mode? */
  isWanted: (peripheral: Peripheral) => boolean;
}

const isNamed =
  (...names: string[]) =>
  (peripheral: Peripheral) =>
    names.includes(peripheral.name ?? '') || names.includes(getLocalNameByPeripheral(peripheral));
const isSceneButton = isNamed('ZELR6');

const stairSensor: Sort = {
  kind: ROOT_TYPE_STAIR_SENSOR,
  name: 'updateFw.stairSensor',
  title: 'updateForStairSensor',
  steps: ['updateStairSensorStep1', 'updateStairSensorStep2'],
  isWanted: isNamed('CBCT', 'ZovCBCT'),
};
const sceneButton: Sort = {
  kind: ROOT_TYPE_ZEL_R6,
  name: 'updateFw.sceneButton',
  title: 'updateForZelR6',
  steps: ['zel.updateFirmwareZelStep1', 'zel.updateFirmwareZelStep2'],
  isWanted: (peripheral) =>
    isSceneButton(peripheral) ||
    FunctionCustom.isIncludeGetInfoZel(getLocalNameByPeripheral(peripheral)),
};

/** Updates a sensor or button that somebody has put into its update mode by hand. */
export function UpdateCBCTScreen({ route }: { route: { params?: { useZelR6?: boolean } } }) {
  const styles = useStyles();
  const palette = useTheme();
  const sheet = useRef<FirmwareSheet>(null);
  const sort = route.params?.useZelR6 ? sceneButton : stairSensor;
  const isStaff = isUserAdmin(currentUser());
  const isLoaded = useAppSelector(({ fw }) => !!fw.fwRelease && (!isStaff || !!fw.fwDevList));
  // The house may not know it: what is known of its update stands under the name of its firmware.
  const { info, isUpdating, percent, text } = useUpdate({ root_id: sort.kind } as DeviceRecord);

  const released = getFwByType(sort.kind);
  const update = (firmware: FirmwareVersionInfo) =>
    updateNearby(sort.kind, translate(sort.name), firmware, sort.isWanted);
  const start = () => {
    if (isStaff) sheet.current?.show(sort.kind);
    else if (released) update(released);
  };
  if (!isLoaded)
    return (
      <ScreenFrame title={translate(sort.title)}>
        <LoadingView />
      </ScreenFrame>
    );
  return (
    <ScreenFrame
      title={translate(sort.title)}
      action={{
        text: translate(info?.problem ? 'retry' : 'update'),
        loading: isUpdating,
        disabled: !isStaff && !released,
        onPress: start,
      }}
    >
      <ScrollView contentContainerStyle={styles.content}>
        <ImageRegistry.walkLottie width={180} />
        {sort.steps.map((step, index) => (
          <View key={step} style={styles.step}>
            <TextView text={String(index + 1)} style={styles.number} />
            <TextView text={translate(step)} style={styles.stepText} />
          </View>
        ))}
        <View style={styles.card}>
          <InfoRow
            icon="update"
            title="updateFw.newest"
            sub={released ? String(released.versionCode) : translate('updateFw.errorUrl')}
          />
        </View>
        {isUpdating ? <ProgressBar percent={percent} label={translate(sort.name)} /> : null}
        {text ? (
          <TextView
            text={text}
            role={info?.problem ? 'alert' : undefined}
            style={[styles.text, info?.problem && { color: palette.red }]}
          />
        ) : null}
      </ScrollView>
      <BottomSheetFwVersion ref={sheet} onSelect={update} />
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  content: { alignItems: 'center', gap: space.l, padding: space.l },
  step: { flexDirection: 'row', alignItems: 'center', alignSelf: 'stretch', gap: space.m },
  number: { fontSize: fontSize.title, fontWeight: fontWeight.bold, color: palette.main },
  stepText: { flex: 1, fontSize: fontSize.body },
  text: { fontSize: fontSize.body, textAlign: 'center', color: palette.textSubTitle },
  card: {
    alignSelf: 'stretch',
    paddingVertical: space.s,
    borderRadius: radius.l,
    backgroundColor: palette.item,
  },
}));
