import { app } from '../app/feature';
import type { DeviceRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { slice } from '../app/slice';
import { appStore } from '../app/store';
import type { Frame } from '../device/family';
import { device } from '../device/feature';
import { gateways } from '../device/lan/feature';
import { childRecord } from '../device/lan/testHouse';
import { getDeviceById } from '../device/lookup';
import { deviceReplied } from '../device/replies';
import { setRoom } from '../device/slices/room';
import type { Feature } from '../feature';
import { links } from './feature';

/** A house whose devices say what a test lets them say, for tests of links. User 15. */

/** What such a test installs. */
export const linkFeatures: readonly Feature[] = [
  ...[app, device, gateways, links],
  { slices: { user: slice({ id: 15, token_id: 't' }, {}) } },
];
/** `data_extra` as the server was given it, by the record's id */
export const onServer: Record<string, unknown> = {};

export function startHouse(devices: DeviceRecord[]) {
  jest.useFakeTimers();
  for (const id of Object.keys(onServer)) delete onServer[id];
  jest.spyOn(RequestClient, 'post').mockImplementation(async (_url, params) => {
    const { device_id, data_extra } = params as Record<string, string>;
    if (device_id) onServer[device_id] = JSON.parse(data_extra ?? '{}');
    return { status: true, data: null as never };
  });
  appStore.dispatch(setRoom([{ id: 1, name: 'Hall', devices }]));
}

/** A channel of a device on Wi-Fi; its id is "wallsw3.1". The scene button has the address 01:23:45:67:89:AB. */
export const onWifi = (kind: string, channel = 1, more: Partial<DeviceRecord> = {}) =>
  ({
    ...childRecord('A', kind, 1, channel),
    ...{ id: `${kind}.${channel}`, gateway_child_info: undefined },
    root_id: `${kind}-${kind === 'zelr6' ? '0123456789AB' : 'A0B0C0D0E0F0'}`,
    ...{ topicsub: `u/15/${kind}/1`, topicpub: `u/15/${kind}/1/ok`, name: `${kind}.${channel}` },
    ...{ status: 1, version: '241126', ...more },
  }) as DeviceRecord;

export const shown = (id: string) => getDeviceById(id) as DeviceRecord;

/** The device says something; over Wi-Fi when it has no gateway. */
export function say(id: string, frame: Frame) {
  const speaker = shown(id);
  const { topicpub: topic } = speaker;
  deviceReplied({ device: speaker, devices: [speaker], frame, road: 'mqtt', topic });
}
