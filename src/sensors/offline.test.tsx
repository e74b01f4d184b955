import { NavigationContainer } from '@react-navigation/native';
import { act, render, screen } from '@testing-library/react-native';
import type { DeviceRecord } from '../app/records';
import { DataProvider } from '../app/server/DataProvider';
import { appStore } from '../app/store';
import { setI18nConfig, type TextKey, translate } from '../app/texts/translate';
import { DeviceSettings } from '../components/devices/DeviceSettings';
import { setRoom } from '../device/changes/room';
import { familyOf } from '../device/family/family';
import { DeviceStatus } from '../device/records/DeviceStatus';
import { features } from '../features';
import { install } from '../install';
import { sensorFamilies } from './families';

install(features);
setI18nConfig('en');

/** What the page of a sensor says if all is well. While the sensor is offline, this is unknown. */
const allIsWell: TextKey[] = [
  'ocsSensor.close',
  'mosSensor.noMotion',
  'smokeSensor.noSmoke',
  'buoy.stillWater',
  'buoy.stopPump',
  'battery.good',
];

/** Which of these texts the device's page shows after a report that all was well. */
async function shownFor(kind: string, state: Partial<DeviceRecord>) {
  const device = {
    id: '1',
    name: 'Sensor',
    index_in_root: '1',
    device_role: '1',
    version: 240301,
    root_id: `${kind}-0123456789AB`,
    root_type: kind,
    type: kind,
    value: 'off',
    valueSensor: 0,
    warning: 0,
    smoke: 0,
    battery: 90,
    buoyState: 1,
    p2: 1,
    ...state,
  } as unknown as DeviceRecord;
  appStore.dispatch(setRoom([{ id: '1', name: 'Hall', devices: [device] }]));
  const sections = familyOf(kind)?.info?.sections?.(device, { isAllLed: false }) ?? [];
  const rows = sections.flatMap((section) => (typeof section === 'function' ? [] : section));
  render(
    <DataProvider>
      <NavigationContainer>
        <DeviceSettings device={device} rows={rows} />
      </NavigationContainer>
    </DataProvider>,
  );
  // The icons load their font.
  await act(async () => {});
  return allIsWell.filter((text) => screen.queryByText(translate(text)));
}

const kinds = sensorFamilies.flatMap((family) => family.kinds.map(({ kind }) => kind));
test.each(kinds)('the page of an offline %s doesn’t say that all is well', async (kind) => {
  expect(await shownFor(kind, { status: DeviceStatus.DEVICE_OFFLINE })).toEqual([]);
});

const status = DeviceStatus.DEVICE_ONLINE_LAST_VER_ESP;
test.each<[string, string, Partial<DeviceRecord>, TextKey[]]>([
  ['a radio door sensor', 'rfdoor', { vlow: 0 }, ['ocsSensor.close', 'battery.good']],
  ['one that hasn’t reported its battery', 'rfdoor', {}, ['ocsSensor.close']],
  ['one whose battery was low', 'rfdoor', { vlow: 1, stateAtLowBattery: 'off' }, []],
  ['one that has reported since', 'rfdoor', { vlow: 1 }, ['ocsSensor.close']],
  [
    'a radio smoke sensor whose battery was low',
    'rfsmoke',
    { vlow: 1, stateAtLowBattery: '0' },
    [],
  ],
  ['a smoke sensor without a gateway', 'vornsms2', { data_extra: { noHS: true } }, []],
  ['one behind a gateway', 'vornsms', {}, ['smokeSensor.noSmoke', 'battery.good']],
  ['one that hasn’t reported yet', 'vornsms', { warning: undefined }, ['battery.good']],
  ['a newer one, after the app was closed', 'vornsms2', {}, ['battery.good']],
])('the page of %s only says what is known', async (_, kind, state, expected) => {
  expect(await shownFor(kind, { status, ...state })).toEqual(expected);
});
