import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { currentUser } from '../../app/session';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { askForBluetooth, tellWhatIsMissing } from '../../bluetooth/grants';
import { assignUserIdForSensor } from '../../device/changes';
import { checkOnline } from '../../device/DeviceStatus';
import { LanCmd } from '../../device/frames/LanCmd';
import { SwitchCmdNew } from '../../device/frames/SwitchCmdNew';
import { getGateWayOfDeviceChild, isDeviceSwitchLan } from '../../device/lan/gateway';
import { sendCommand } from '../../device/mqtt/send';
import { isUserAdmin } from '../../device/rights';
import { isRefused, tellLink } from '../ask';
import { checkUpdateTypeList, SENSOR_LINKS } from '../groups';
import { setDataSensorWaitConfig } from '../slices';
import { BluetoothControlSensor } from './BluetoothControlSensor';

/** ms that a switch on Wi-Fi is given to find a sensor, before the person can let it look again */
const LOOKING = 30_000;

/** Sensors are made ready in the shop for one of the two: a gateway's switches, or those on Wi-Fi. */
async function isMadeFor(channel: DeviceRecord, mac: string): Promise<boolean> {
  const url = ApiUrlTable.urlCheckLinkSensor(mac.replaceAll(':', ''));
  const { data } = await RequestClient.get<{ root_extra?: string } | null>(url);
  const isMesh = isDeviceSwitchLan(channel.root_type);
  if (!data) flashMessageShowError(translate('configLinkStairSensorFail'));
  else if (isUserAdmin(currentUser()) || data.root_extra === (isMesh ? 'mesh' : 'wifi'))
    return true;
  else flashMessageShowError(translate(isMesh ? 'sensorMeshOnly' : 'sensorWifiOnly'));
  return false;
}

/**
 * Looks for sensors near a switch and links one of them with it. A switch on Wi-Fi looks itself; one behind a
 * gateway is spoken to over Bluetooth, and tells what its network hears.
 */
export function useSensorSearch(channel: DeviceRecord | undefined) {
  const waiting = useAppSelector((state) => state.link.dataSensorWaitConfig);
  const [heard, setHeard] = useState<string[]>([]);
  const [isSearching, setSearching] = useState(false);
  const proxy = useRef(new BluetoothControlSensor());
  const patience = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isMesh = isDeviceSwitchLan(channel?.root_type);

  const searchMesh = async (device: DeviceRecord) => {
    const gateway = getGateWayOfDeviceChild(device);
    if (!gateway) return flashMessageShowWarning(translate('gateWayNull'));
    if (!checkOnline(gateway)) return flashMessageShowWarning(translate('deviceOffLine'));
    if (!(await askForBluetooth())) return tellWhatIsMissing();
    if (!(await tellLink({ device, command: LanCmd.enableDeviceScanBluetooth(device) }))) return;
    try {
      await proxy.current.connect(device);
      const { sensor } = await proxy.current.ask(LanCmd.cmdGetListSensor());
      setHeard((sensor as { id: string }[]).map(({ id }) => id));
    } catch {
      flashMessageShowWarning(translate('connectBluetoothFail'));
    }
  };
  const search = async () => {
    if (!channel) return;
    setHeard([]);
    setSearching(false);
    clearTimeout(patience.current);
    appStore.dispatch(setDataSensorWaitConfig(null));
    if (!checkOnline(channel))
      return flashMessageShowWarning(translate('selectedDeviceDisconnect'));
    setSearching(true);
    if (isMesh) {
      await searchMesh(channel);
      return setSearching(false);
    }
    sendCommand(channel, SwitchCmdNew.setSwitchScanSensor(channel));
    patience.current = setTimeout(() => setSearching(false), LOOKING);
  };
  const begin = useEffectEvent(search);
  const end = useEffectEvent(() => {
    clearTimeout(patience.current);
    proxy.current.close();
    appStore.dispatch(setDataSensorWaitConfig(null));
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another switch hears other sensors
  useEffect(() => {
    void begin();
    return () => end();
  }, [channel?.id]);

  /** True when the switch has taken the link. */
  const link = async (mac: string): Promise<boolean> => {
    if (!channel || !(await isMadeFor(channel, mac))) return false;
    const { root_type: kind, index_in_root } = channel;
    if (isMesh) {
      const answer = await proxy.current
        .ask(LanCmd.cmdConnectSwitchAndSensor(mac, index_in_root))
        .catch(() => undefined);
      if (!answer || isRefused(answer)) {
        flashMessageShowError(translate('linkDeviceFail'));
        return false;
      }
    } else {
      const command = SwitchCmdNew.sendLinkSensorAndSwitch(kind, mac, index_in_root);
      const { KEY_LINK_SENSOR_AND_SWITCH, KEY_LINK_SENSOR_AND_SWITCH_RESPONE } = SwitchCmdNew;
      const answers = [KEY_LINK_SENSOR_AND_SWITCH, KEY_LINK_SENSOR_AND_SWITCH_RESPONE];
      if (!(await tellLink({ device: channel, command, answers, timeout: 9000 }))) return false;
    }
    // The link works already: without these the server only knows less of it.
    const { id = '', token_id = '' } = currentUser() ?? {};
    assignUserIdForSensor(mac, id, token_id).catch(() => {});
    await checkUpdateTypeList(channel, SENSOR_LINKS).catch(() => {});
    return true;
  };

  const found = isMesh ? heard : waiting ? [waiting.id] : [];
  return { found, isSearching: isSearching && (isMesh || found.length === 0), search, link };
}
