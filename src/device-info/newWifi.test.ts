import * as kinds from '../app/constants/kinds';
import { type AlertRequest, setAlertHost } from '../app/messages/alert';
import type { DeviceRecord } from '../app/records';
import { setI18nConfig } from '../app/texts/translate';
import { features } from '../features';
import { install } from '../install';
import { offerNewSetup } from './newWifi';

beforeAll(() => install(features));

test.each([
  ['a lamp is added again', kinds.ROOT_TYPE_WALL_SWITCH, /add the devices again/, 'Add device'],
  ['a gateway is connected by cable', kinds.GATEWAY_NEW_ESP_TYPE, /with a cable/, 'OK'],
])('after the Wi-Fi has changed, %s', (_, kind, advice, button) => {
  setI18nConfig('en');
  const shown: AlertRequest[] = [];
  setAlertHost((request) => shown.push(request));
  void offerNewSetup([{ name: 'Mine', root_type: kind, status: 2 } as DeviceRecord]);
  expect(shown).toMatchObject([{ title: 'Offline: Mine', message: expect.stringMatching(advice) }]);
  expect(shown[0]?.buttons.at(-1)?.text).toBe(button);
});
