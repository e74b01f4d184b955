import { useCallback, useEffect } from 'react';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { saveWifi } from '../../app/savedWifi';
import { translate } from '../../app/texts/translate';
import { fontSize } from '../../app/theme/tokens';
import { TextView } from '../../components/TextView';
import { checkOnline } from '../../device/DeviceStatus';
import { getDeviceById } from '../../device/lookup';
import { useConnectNetwork } from '../common/useConnectNetwork';
import { isWifiUsable, WifiView, wifiValidate } from '../common/WifiView';
import { askForNetworks, setWifi, tellsNetworks } from './commands';

interface ChangeWifiFormProps {
  /** one record for each device */
  devices: readonly DeviceRecord[];
  /** All have been told. */
  onDone: () => void;
}

/** Asks for the new Wi-Fi of devices, and tells it to them. */
export function ChangeWifiForm({ devices, onDone }: ChangeWifiFormProps) {
  const { wifiName, wifiPass, setWifiName, setWifiPass } = useConnectNetwork();
  const [first] = devices;
  const teller = devices.length === 1 && first && tellsNetworks(first) ? first : undefined;
  const id = teller?.id;
  const ask = useCallback(() => {
    const device = id && getDeviceById(id);
    if (device) askForNetworks(device);
  }, [id]);
  useEffect(ask, [ask]);

  function send() {
    const name = wifiName.trim();
    if (!isWifiUsable(name)) return;
    saveWifi(name, wifiPass).catch(() => {});
    const missed = devices.filter((device) => {
      const now = getDeviceById(device.id);
      return !now || !checkOnline(now) || !setWifi(now, name, wifiPass);
    });
    if (missed.length > 0) {
      const names = missed.map((device) => device.name).join(', ');
      return flashMessageShowError(translate('changeWifi.missed', { names }));
    }
    flashMessageShowSuccess(translate('changeWifi.told', { name }));
    onDone();
  }
  return (
    <WifiView
      wifiName={wifiName}
      wifiPass={wifiPass}
      setWifiName={setWifiName}
      setWifiPass={setWifiPass}
      networks={teller && (teller.listWifiNear ?? [])}
      onShowNetworks={() => !teller?.listWifiNear?.length && ask()}
      onSubmit={() => wifiValidate(wifiPass, send)}
      isInstalled
    >
      <TextView
        text={devices.map((device) => device.name).join(', ')}
        role="heading"
        style={{ textAlign: 'center', fontSize: fontSize.subtitle }}
      />
    </WifiView>
  );
}
