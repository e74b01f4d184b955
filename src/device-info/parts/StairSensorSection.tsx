import { useState } from 'react';
import { View } from 'react-native';
import { KEY_NAV_LINK_SWITCH_PV41_SCREEN } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { screens } from '../../app/navigation/screens';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { useBluetoothNew } from '../../bluetooth/useBluetooth';
import { AppButton } from '../../components/AppButton';
import { AppModal } from '../../components/AppModal';
import { InfoRow } from '../../components/InfoRow';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { TextView } from '../../components/TextView';
import {
  getBatteryText,
  getColorIconPinSensor,
  getColorSubTileSensor,
  getOcsBatterySensor,
} from '../../components/tiles/battery';
import type { InfoSectionProps } from '../../device/family';
import { getListDeviceLinkedWithPv41 } from '../../device/helpers';
import { maySet } from '../../device/maySet';

/** On the page of a stair sensor: its battery, the switches that follow it, and what it has to tell. */
export function StairSensorSection({ device }: InfoSectionProps) {
  const linked = getListDeviceLinkedWithPv41(device.root_id).length;
  return (
    <>
      <InfoRow
        icon={getBatteryText(device)}
        iconColor={getColorIconPinSensor(device)}
        title="sensorCommon.battery"
        sub={getOcsBatterySensor(device)}
        styleSubContent={{ color: getColorSubTileSensor(device, true) }}
      />
      <InfoRow
        icon="link-variant"
        title="linkSwitchText"
        sub={
          linked
            ? translate('infoDevice.linkedSwitches', { num: linked })
            : translate('WCRoom.notLink')
        }
        onPress={
          screens.has(KEY_NAV_LINK_SWITCH_PV41_SCREEN)
            ? () => RootNavigator.navigate(KEY_NAV_LINK_SWITCH_PV41_SCREEN, { device })
            : undefined
        }
      />
      <UpdateRow device={device} />
    </>
  );
}

/** The sensor sleeps and speaks over Bluetooth only: the phone has to come near it. */
function UpdateRow({ device }: { device: DeviceRecord }) {
  const { startScan, isProcessing, isConnected } = useBluetoothNew(device);
  const [isOpen, setOpen] = useState(false);
  if (isOpen && isConnected) setOpen(false);
  return (
    <>
      <InfoRow icon="update" title="updateData" onPress={() => maySet(device) && setOpen(true)} />
      <AppModal isVisible={isOpen} onHind={() => setOpen(false)} title={translate('updateData')}>
        <View style={{ alignItems: 'center', gap: space.l, padding: space.l }}>
          <ImageRegistry.walkLottie width={200} />
          <TextView text={translate('descriptionGetInfoPv41')} style={{ textAlign: 'center' }} />
          <AppButton
            text={translate('infoDevice.connect')}
            loading={isProcessing}
            onPress={startScan}
            style={{ alignSelf: 'stretch' }}
          />
        </View>
      </AppModal>
    </>
  );
}
