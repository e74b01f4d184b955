import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { DialogCustom } from '../../app/alert';
import { KEY_NAME_SCAN_QR_LINK_DEVICE } from '../../app/constants/routes';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { myToken } from '../../app/session';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { AppButton } from '../../components/AppButton';
import { ScreenFrame } from '../../components/ScreenFrame';
import { familyOf } from '../../device/family';
import { sendCommand } from '../../device/mqtt/send';
import { chipsOf } from '../../firmware/chips';
import { orderFor } from '../../firmware/commands';
import { LevelsView } from '../presence/LevelsView';

interface CalibRoute {
  /** a radar that still belongs to the factory's account */
  route: { params: { device: DeviceRecord; loadData?: () => void } };
}

interface PublishedVersion {
  device_type: string;
  url_update: string;
}

async function update(device: DeviceRecord) {
  const url = ApiUrlTable.urlListVersion(myToken());
  const { data } = await RequestClient.get<PublishedVersion[]>(url);
  const newest = data?.find(({ device_type }) => device_type === device.root_type);
  const [chip] = chipsOf(device);
  const order = newest && chip && orderFor(device, chip, newest.url_update);
  if (!order) throw 'Lỗi không có url';
  sendCommand(order.to, order.command);
}

/** Staff check a radar here, give it its label and let it go. They read Vietnamese. */
export function RadaCalibScreen({ route: { params } }: CalibRoute) {
  const { device, loadData } = params;
  const styles = useStyles();
  const [hasLabel, setHasLabel] = useState(false);

  const label = () =>
    RootNavigator.navigate(KEY_NAME_SCAN_QR_LINK_DEVICE, {
      ...{ device, isNotRemoveDevice: true },
      onScanQrOke: () => setHasLabel(true),
    });
  const release = async () => {
    try {
      const { message } = await RequestClient.getData(ApiUrlTable.removeUserDefaultOfDeviceRoot(), {
        device_id: device.root_id,
      });
      flashMessageShowSuccess(message);
      loadData?.();
      RootNavigator.goBack();
    } catch (error) {
      flashMessageShowError(error);
    }
  };
  const askRelease = () =>
    DialogCustom.dialogFunctionOk(
      'Cảnh báo',
      'Bạn có chắc muốn xoá thiết bị khỏi tài khoản mặc định không?',
      release,
    );
  const Trial = familyOf(device.root_type)?.trial?.();
  return (
    <ScreenFrame title="Biểu đồ">
      <ScrollView contentContainerStyle={styles.page}>
        {Trial ? <Trial device={device} /> : null}
        <View style={styles.buttons}>
          <AppButton text="QR" onPress={label} style={styles.button} />
          {hasLabel ? (
            <>
              <AppButton
                text="Cập nhật"
                onPress={() => update(device).catch(flashMessageShowError)}
                style={styles.button}
              />
              <AppButton text="Xoá" onPress={askRelease} style={[styles.button, styles.red]} />
            </>
          ) : null}
        </View>
        <LevelsView radar={device} />
      </ScrollView>
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { padding: space.l, gap: space.l },
  buttons: { flexDirection: 'row', gap: space.s },
  button: { flex: 1 },
  red: { backgroundColor: palette.btnRed },
}));
