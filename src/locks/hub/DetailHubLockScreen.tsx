import { useState } from 'react';
import { View } from 'react-native';
import { KEY_HUB_LOCK_MANAGER_SCREEN } from '../../app/constants/routes';
import { flashMessageShowError } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { getPasswordSaveWifi, saveWifi } from '../../app/savedWifi';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { ModalAction } from '../../components/dialogs/ModalAction';
import { PasswordTextInputView } from '../../components/fields/PasswordTextInputView';
import { TextInputView } from '../../components/fields/TextInputView';
import { InfoRow } from '../../components/rows/InfoRow';
import { askDevice } from '../../device/ask';
import type { InfoSectionProps } from '../../device/family';
import { maySet, mayTellSetting } from '../../device/maySet';
import { MqttControlNew } from '../../device/mqtt/send';
import { HubLockCmd } from './HubLockCmd';

/** The settings of a lock hub on its information page. */
export function DetailHubLockScreen({ device: hub }: InfoSectionProps) {
  const [wifi, setWifi] = useState<Wifi>();
  const openWifiModal = async () => {
    if (!mayTellSetting(hub)) return;
    const name = hub.ssidWifi ?? '';
    setWifi({ name, password: await getPasswordSaveWifi(name) });
  };
  return (
    <>
      <InfoRow
        icon="lock-outline"
        title="HubLock.lockManager"
        onPress={() =>
          maySet(hub) && RootNavigator.navigate(KEY_HUB_LOCK_MANAGER_SCREEN, { deviceId: hub.id })
        }
      />
      <InfoRow icon="wifi-cog" title="slock.setupWifi" onPress={openWifiModal} />
      <WifiModal hub={hub} wifi={wifi} onChange={setWifi} />
    </>
  );
}

interface Wifi {
  name: string;
  password: string;
}

interface WifiModalProps {
  hub: DeviceRecord;
  /** what is entered; none while the dialog is closed */
  wifi?: Wifi;
  onChange: (wifi?: Wifi) => void;
}

/** Sends a hub to another network. */
function WifiModal({ hub, wifi, onChange }: WifiModalProps) {
  const [isBusy, setBusy] = useState(false);
  const { name = '', password = '' } = wifi ?? {};
  const submit = async () => {
    const ssid = name.trim();
    if (!ssid) return onChange();
    setBusy(true);
    await saveWifi(ssid, password);
    // It reports the network that it is in, once it is there.
    await askDevice({
      device: hub,
      command: HubLockCmd.getCmdSetWifiLock(ssid, password),
      answers: [HubLockCmd.KEY_GET_105_HUB_LOCK, HubLockCmd.KEY_GET_100_HUB_LOCK],
      isAnswer: (report) => equalVal(report.ssid, ssid),
      send: MqttControlNew.sendCmd,
      timeout: 20_000,
    }).catch(() => flashMessageShowError(translate('HubLock.wifiSilent', { name: ssid })));
    setBusy(false);
    onChange();
  };
  return (
    <ModalAction
      isVisible={!!wifi}
      title={translate('HubLock.wifi')}
      yesText={translate('save')}
      isLoading={isBusy}
      onYes={submit}
      onHind={() => onChange()}
    >
      <View style={{ padding: space.l }}>
        <TextInputView
          label={translate('HubLock.wifiName')}
          value={name}
          autoCapitalize="none"
          onChangeText={(text) => onChange({ name: text, password })}
        />
        <PasswordTextInputView
          isPassword
          label={translate('password')}
          value={password}
          onChangeText={(text) => onChange({ name, password: text })}
        />
      </View>
    </ModalAction>
  );
}
