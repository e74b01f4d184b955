import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { features } from '../../features';
import { install } from '../../install';
import { setRoom } from '../changes/room';
import { childRecord, gatewayRecord } from '../lan/testHouse';
import * as lookups from './otherLookups';

test('finds devices by their address, channel and other keys', () => {
  install(features);
  const gateway = { ...gatewayRecord('B'), id: 'gateway' };
  const door = { ...childRecord('B', 'vornocs', 8), id: 'door', mac: 'AB:CD' };
  const house = [
    childRecord('A', 'vornwsw', 7, 2),
    gateway,
    childRecord('B', 'vornwsw', 7, 1),
    childRecord('B', 'vornwsw', 7, 2),
    door,
  ];
  appStore.dispatch(setRoom([{ id: '1', name: 'Hall', devices: house }]));
  const idOf = (found: DeviceRecord | null) => found?.id;
  expect(idOf(lookups.getGatewayByTopicSub(gateway.topicsub))).toBe('gateway');
  expect(idOf(lookups.getDeviceByIndexAndDeviceAddr(1, 7))).toBe('A7.2');
  expect(idOf(lookups.getDeviceByIndexAndDeviceAddrAndGateway(1, 7, gateway))).toBe('B7.2');
  expect(idOf(lookups.getDeviceByIndexAndDeviceAddrNew(0, 7, house))).toBe('B7.1');
  expect(idOf(lookups.getDeviceByAddressInListChild('8', house))).toBe('door');
  expect(idOf(lookups.getDoorSensorByMacBle('ab:cd'))).toBe('door');
  expect(idOf(lookups.getDoorSensorByMacBle(''))).toBeUndefined();
  expect(lookups.getListDeviceByListRootId([door.root_id])).toEqual([door]);
});
