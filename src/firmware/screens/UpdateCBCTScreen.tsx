import { useRef } from 'react';
import { ScrollView, View } from 'react-native';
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
import { isUserAdmin } from '../../device/rights';
import { askForStairSensors } from '../../links/sensors/stairSensors';
import type { Peripheral } from '../../platform/bluetooth/types';
import { getFwByType, stairSensorImage } from '../catalogue';
import { BottomSheetFwVersion, type FirmwareSheet } from '../parts/BottomSheetFwVersion';
import { ProgressBar } from '../parts/ProgressBar';
import { useUpdate } from '../parts/useUpdate';
import { updateNearby } from '../phone/updateByPhone';
import type { FirmwareVersionInfo } from '../slices';

const steps: readonly TextKey[] = ['updateStairSensorStep1', 'updateStairSensorStep2'];

/** Is this a stair sensor in its update mode? */
const isWanted = (peripheral: Peripheral) =>
  [peripheral.name, getLocalNameByPeripheral(peripheral)].some(
    (name) => name === 'CBCT' || name === 'ZovCBCT',
  );

/** Updates a stair sensor that somebody has put into its update mode by hand. */
export function UpdateCBCTScreen() {
  const styles = useStyles();
  const palette = useTheme();
  const sheet = useRef<FirmwareSheet>(null);
  const name = translate('updateFw.stairSensor');
  const isStaff = isUserAdmin(currentUser());
  const kind = useAppSelector(stairSensorImage);
  const isLoaded = useAppSelector(({ fw }) => !!fw.fwRelease && (!isStaff || !!fw.fwDevList));
  // The house may not know it: what is known of its update stands under the name of its firmware.
  const { info, isUpdating, percent, text } = useUpdate({ root_id: kind } as DeviceRecord);

  const released = getFwByType(kind);
  const update = async (firmware: FirmwareVersionInfo) => {
    await updateNearby(kind, name, firmware, isWanted);
    // Its switches tell what it runs now.
    askForStairSensors();
  };
  const start = () => {
    if (isStaff) sheet.current?.show(kind);
    else if (released) update(released);
  };
  if (!isLoaded)
    return (
      <ScreenFrame title={translate('updateForStairSensor')}>
        <LoadingView />
      </ScreenFrame>
    );
  return (
    <ScreenFrame
      title={translate('updateForStairSensor')}
      action={{
        text: translate(info?.problem ? 'retry' : 'update'),
        loading: isUpdating,
        disabled: !isStaff && !released,
        onPress: start,
      }}
    >
      <ScrollView contentContainerStyle={styles.content}>
        <ImageRegistry.walkLottie width={180} />
        {steps.map((step, index) => (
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
        {isUpdating ? <ProgressBar percent={percent} label={name} /> : null}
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
