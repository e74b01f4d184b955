import { app } from '../../app/feature';
import { notifySignOut } from '../../app/lifecycle';
import { getSaveWifiList } from '../../app/phone/savedWifi';
import type { DeviceRecord } from '../../app/records';
import { device } from '../../device/feature';
import { gateways } from '../../device/lan/feature';
import * as setup from '../../device/setup/complete';
import { install } from '../../install';
import { onboarding } from '../feature';
import { saveWifiOf, sentWifi } from './joinedWifi';

install([app, device, gateways, onboarding]);

test('saves the password once the device has joined, unless the user has signed out meanwhile', async () => {
  const rootId = 'wallsw-0123456789AB';
  const home = { wifiName: 'Home', wifiPass: 'secret' };
  let join = () => {};
  const joined = new Promise<DeviceRecord>((resolve) => {
    join = () => resolve({ root_id: rootId } as DeviceRecord);
  });
  jest.spyOn(setup, 'whenJoined').mockReturnValue(joined);
  const save = () => {
    sentWifi.set(rootId, home);
    return saveWifiOf(rootId, home, '7');
  };
  const saving = save();
  await notifySignOut(null);
  join();
  await saving;
  expect(await getSaveWifiList()).toEqual([]);
  await save();
  expect(await getSaveWifiList()).toEqual([home]);
});
