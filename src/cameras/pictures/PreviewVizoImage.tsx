import { useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { AppButton } from '../../components/AppButton';
import { BarButton } from '../../components/BarButton';
import { createGroupMenuStyle } from '../../components/createGroupMenuStyle';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { ImageCache } from '../../components/ImageCache';
import { InfoRow } from '../../components/InfoRow';
import { ProgressView } from '../../components/ProgressView';
import { ScreenFrame } from '../../components/ScreenFrame';
import { cameraSdk } from '../../platform/cameraSdk';
import type { AlarmPictureEntry } from '../../platform/cameraSdk/types';
import { failureText } from '../failures';
import { getCameraByDevice, keyOf } from '../info';
import { getVizoStrFileType, pictureTitle } from './fileNames';

interface Params {
  /** place of the picture among those of its day */
  index: number;
  listFileImage: readonly AlarmPictureEntry[];
}

/** One picture that a camera took by itself. */
export const PreviewVizoImage = ({ route }: DeviceRoute<Params>) => (
  <IfDevice route={route}>{(device) => <Preview {...route.params} device={device} />}</IfDevice>
);

function Preview({ device, index, listFileImage }: Params & { device: DeviceRecord }) {
  const palette = useTheme();
  const styles = useStyles();
  const { uuid, password } = keyOf(getCameraByDevice(device) ?? {});
  const [place, setPlace] = useState(index);
  const [shown, setShown] = useState<{ name: string; uri: string }>();
  const [saving, setSaving] = useState<'running' | 'done'>();
  const picture = listFileImage[place];
  const name = picture?.mFileName ?? '';

  useEffect(() => {
    let isCurrent = true;
    cameraSdk.ask('openAlarmPicture', { camera: { uuid, password }, name }).then(
      (uri) => isCurrent && setShown({ name, uri }),
      (error) => isCurrent && flashMessageShowError(failureText(error)),
    );
    return () => {
      isCurrent = false;
    };
  }, [uuid, password, name]);

  const go = (by: number) => {
    setSaving(undefined);
    setPlace(place + by);
  };
  const save = async () => {
    setSaving('running');
    try {
      await cameraSdk.ask('saveAlarmPicture', { camera: { uuid, password }, name });
      setSaving('done');
      flashMessageShowSuccess(translate('camera.captureOk'));
    } catch (error) {
      setSaving(undefined);
      flashMessageShowError(failureText(error));
    }
  };
  const arrow = (icon: string, label: string, by: number) =>
    listFileImage[place + by] ? (
      <BarButton icon={icon} iconSize={32} label={label} onPress={() => go(by)} />
    ) : (
      <View style={styles.gap} />
    );

  return (
    <ScreenFrame title={pictureTitle(name)}>
      <ScrollView contentContainerStyle={styles.page}>
        <View style={styles.picture}>
          {shown?.name === name ? (
            <ImageCache
              url={{ uri: shown.uri }}
              aria-label={pictureTitle(name)}
              resizeMode="contain"
              style={styles.image}
            />
          ) : (
            <ProgressView />
          )}
        </View>
        <View style={[createGroupMenuStyle(palette), styles.facts]}>
          <InfoRow
            icon="motion-sensor"
            title="camera.typeFile"
            sub={translate(getVizoStrFileType(name))}
          />
          <InfoRow icon="calendar-outline" title="camera.dateCap" sub={picture?.mFileEndDate} />
          <InfoRow icon="clock-outline" title="camera.timeCap" sub={picture?.mFileBeginTime} />
        </View>
        <View style={styles.buttons}>
          {arrow('chevron-left', translate('camera.previous'), -1)}
          <AppButton
            text={translate(saving === 'done' ? 'camera.fileExits' : 'save')}
            loading={saving === 'running'}
            onPress={save}
            style={styles.save}
          />
          {arrow('chevron-right', translate('camera.next'), 1)}
        </View>
      </ScrollView>
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { gap: space.l, padding: space.m },
  picture: {
    width: '100%',
    aspectRatio: 16 / 9,
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: radius.l,
    backgroundColor: palette.black,
  },
  image: { flex: 1 },
  facts: { marginTop: 0, marginHorizontal: 0 },
  buttons: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  save: { minWidth: '50%' },
  gap: { width: 44 },
}));
