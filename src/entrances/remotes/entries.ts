import type { DeviceRecord } from '../../app/records';
import { labelled, translate } from '../../app/texts/translate';
import {
  type BleRemote,
  batteryOf,
  hasLowBattery,
  joinServerRemote,
  macOfRemote,
  remotesOf,
  type ServerRemote,
} from '../../device/records/bluetoothRemotes';
import type { RfRemoteEntry } from '../replies';
import {
  nameBleRemote,
  nameRadioRemote,
  nameWithDoor,
  radioRemotesOf,
  remotesWith,
} from './remotes';

/** A radio or Bluetooth remote of a door or gate, as the list shows it. */
export interface RemoteEntry {
  key: string;
  name: string | undefined;
  defaultName: string;
  id: string;
  facts: string[];
  isBatteryLow: boolean;
  rename: (name: string) => Promise<unknown>;
  remove: () => Promise<unknown> | undefined;
}

const radioEntry = (device: DeviceRecord, { serial, vlow, name }: RfRemoteEntry): RemoteEntry => ({
  key: `radio ${serial}`,
  name,
  defaultName: translate('door.radioRemote'),
  id: String(serial),
  facts: [`RF ID: ${serial}`],
  isBatteryLow: !!Number(vlow),
  rename: (text) => nameRadioRemote(device, serial, text),
  remove: () => remotesWith(device)?.removeRadio(device, serial),
});

function bleEntry(door: DeviceRecord, remote: BleRemote): RemoteEntry {
  const { v, name, timeactive, warranty_view } = remote;
  const mac = macOfRemote(remote);
  return {
    key: mac,
    name: name || nameWithDoor(door, remote),
    defaultName: 'ZEL R4',
    id: mac,
    facts: [
      `ID: ${mac}`,
      labelled('door.remoteBattery', batteryOf(remote)),
      labelled('version', v ?? '-'),
      ...(timeactive && warranty_view
        ? [
            labelled('infoDevice.activationDate', timeactive),
            labelled('infoDevice.warrantyTime', warranty_view),
          ]
        : []),
    ],
    isBatteryLow: hasLowBattery(remote),
    rename: (text) => nameBleRemote(door, remote, text),
    remove: () => remotesWith(door)?.removeBluetooth?.(door, remote),
  };
}

/** `names`: the server's records of the Bluetooth remotes. */
export const remoteEntriesOf = (device: DeviceRecord, names?: readonly ServerRemote[]) => [
  ...radioRemotesOf(device).map((remote) => radioEntry(device, remote)),
  ...remotesOf(device).map((remote) => bleEntry(device, joinServerRemote(remote, names))),
];
