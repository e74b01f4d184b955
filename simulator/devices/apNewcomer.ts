import { brokerKeys, open } from '../ciphers';
import { ownServers } from '../server/ownServers';
import type { World } from '../world';
import type { Device } from './device';
import { ADDRESS } from './ownWifi';

const networks = [
  { ssid: 'Neighbours', rssi: -78 },
  { ssid: 'Lan home', rssi: -45 },
];
/** ms from its settings to the end of the access point */
const LEAVES = 500;

interface Settings {
  ssid: string;
  topic: string;
  /** its place among others, where it has one */
  [place: string]: unknown;
}

/** The words of each version, by path: who it is, and how it takes its settings. */
const versions = {
  2: {
    info: 'info',
    config: 'config',
    read: ({ ssid = '', sub = '' }): Settings => ({ ssid, topic: sub }),
  },
  3: {
    info: 'v3/info',
    config: 'config2',
    read: ({ ssid = '', sub = '' }): Settings => ({ ssid, topic: sub }),
  },
  5: {
    info: 'v4/info',
    config: 'v4/config',
    read: ({ ssid = '', sub = '' }): Settings => ({
      ssid,
      topic: open(Buffer.from(sub, 'base64'), brokerKeys),
    }),
  },
  6: {
    info: 'v4/info',
    config: 'v6/config',
    read({ data = '{}' }, { id }: Device): Settings {
      const { uid, timestamp, ...told } = JSON.parse(data);
      return { ...told, topic: `u/${uid}/${id}/${timestamp}` };
    },
  },
};
export type Version = keyof typeof versions;

/** Answers on the access point of a new device. `onSettings` is told what it has taken. */
export function newDeviceServer(
  device: Device,
  version: Version,
  onSettings: (settings: Settings) => void,
) {
  const { info, config, read } = versions[version];
  return (path: string, fields: Record<string, string>): object | undefined => {
    if (device.mood === 'silent') return;
    if (path === info)
      return version < 5
        ? { device_id: device.id, APs: networks }
        : { root_id: device.id, wifis: networks };
    if (path !== config) return;
    onSettings(read(fields, device));
    return { result: 1 };
  };
}

/** Lets a new device open its access point, until it has its settings. */
export function openAccessPoint(world: World, device: Device, version: Version) {
  let close = () => {};
  const answer = newDeviceServer(device, version, (settings) => {
    setTimeout(() => {
      world.accessPoints.splice(world.accessPoints.indexOf(accessPoint), 1);
      world.connect(device, settings.topic);
      device.model.events?.join?.(device, settings);
      close();
    }, LEAVES);
  });
  const accessPoint = {
    name: version === 2 ? device.id : `${device.id}_V${version}`,
    password: '',
    onPhone(isIn: boolean, end: () => void) {
      close = isIn ? end : () => {};
      if (isIn) ownServers(world).set(ADDRESS, answer);
      else ownServers(world).delete(ADDRESS);
    },
  };
  world.accessPoints.push(accessPoint);
}
