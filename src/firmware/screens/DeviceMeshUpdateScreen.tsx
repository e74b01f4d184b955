import { useRef } from 'react';
import { ScrollView, View } from 'react-native';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, radius, space } from '../../app/theme/tokens';
import { DeviceIcon } from '../../components/DeviceIcon';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { InfoRow } from '../../components/InfoRow';
import { getIconDeviceSource } from '../../components/pictures/deviceSource';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import { isUserAdmin } from '../../device/rights';
import { checkNeedUpdateFw } from '../actions';
import { chipsOf, offerFor, releaseFor } from '../chips';
import { BottomSheetFwVersion, type FirmwareSheet } from '../parts/BottomSheetFwVersion';
import { ProgressBar } from '../parts/ProgressBar';
import { useUpdate } from '../parts/useUpdate';
import { updateByPhone } from '../phone/updateByPhone';
import { versionText } from '../versionText';

/** Updates a device beside which the person stands with the phone. */
export const DeviceMeshUpdateScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <Content device={device} />}</IfDevice>
);

function Content({ device }: { device: DeviceRecord }) {
  const styles = useStyles();
  const palette = useTheme();
  const sheet = useRef<FirmwareSheet>(null);
  const { info, isUpdating, percent, text } = useUpdate(device);
  const [chip] = chipsOf(device);
  if (!chip) return null;

  const offer = offerFor(chip);
  const isStaff = isUserAdmin(currentUser());
  const start = () => {
    if (!checkNeedUpdateFw(device, chip)) return;
    const firmware = releaseFor(chip);
    if (isStaff) sheet.current?.show(chip.image);
    else if (firmware) updateByPhone(device, firmware);
  };
  return (
    <ScreenFrame
      title={translate('updateFw.nearTitle')}
      action={{
        text: translate(info?.problem ? 'retry' : 'update'),
        loading: isUpdating,
        disabled: !offer && !isStaff,
        onPress: start,
      }}
    >
      <ScrollView contentContainerStyle={styles.content}>
        <DeviceIcon device={device} size={96} source={getIconDeviceSource(device)} />
        <TextView
          text={translate('updateFw.nearText', { name: device.name })}
          style={styles.text}
        />
        <View style={styles.card}>
          <InfoRow
            icon="chip"
            title="updateFw.installed"
            sub={versionText(device, chip) || ' '}
            sub2={offer ? undefined : translate('updateFw.latest')}
          />
          {offer ? (
            <InfoRow icon="update" title="updateFw.newest" sub={String(offer.build)} />
          ) : null}
        </View>
        {isUpdating ? <ProgressBar percent={percent} label={device.name} /> : null}
        {text ? (
          <TextView
            text={text}
            role={info?.problem ? 'alert' : undefined}
            style={[styles.text, info?.problem && { color: palette.red }]}
          />
        ) : null}
      </ScrollView>
      <BottomSheetFwVersion ref={sheet} onSelect={(firmware) => updateByPhone(device, firmware)} />
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  content: { alignItems: 'center', gap: space.l, padding: space.l },
  text: { fontSize: fontSize.body, textAlign: 'center', color: palette.textSubTitle },
  card: {
    alignSelf: 'stretch',
    paddingVertical: space.s,
    borderRadius: radius.l,
    backgroundColor: palette.item,
  },
}));
