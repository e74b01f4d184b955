// Test records of gateways and the devices behind them. All belong to house 7 of user 15.

import type { DeviceRecord } from '../../app/records';

export const networkOf = (name: string) => ({
  netkey: name.repeat(16),
  appkey: name.toLowerCase().repeat(16),
  device_addr: 1,
});
export const topicOf = (name: string) => `u/15/house/7/gateway/${name}`;

export const gatewayRecord = (name: string) =>
  ({
    id: name,
    root_id: `gatewayesp-${name}`,
    root_type: 'gatewayesp',
    index_in_root: '1',
    device_role: '1',
    isNewBleCode: '1',
    topicsub: topicOf(name),
    topicpub: `${topicOf(name)}/ok`,
    gateway_info: { id: '1', meta_key: '', value: JSON.stringify(networkOf(name)) },
  }) as DeviceRecord;

/** One channel of a device behind a gateway; its id is "A7.1" for channel 1 at address 7 of gateway A. */
export const childRecord = (name: string, kind: string, address: number, channel = 1) =>
  ({
    ...gatewayRecord(name),
    id: `${name}${address}.${channel}`,
    root_id: `${kind}-0123456789${name}${address}`,
    root_type: kind,
    type: kind.startsWith('vornw') || kind.startsWith('vornsw') ? 'switch' : kind,
    index_in_root: String(channel),
    // The topic doesn't name the gateway, so devices with the same address behind different gateways share it.
    topicpub: `u/15/house/7/vorn/${address}/ok`,
    topicPubGateway: `${topicOf(name)}/ok`,
    gateway_info: undefined,
    gateway_child_info: {
      id: '1',
      meta_key: '',
      value: JSON.stringify({ ...networkOf(name), device_addr: address }),
    },
  }) as DeviceRecord;
