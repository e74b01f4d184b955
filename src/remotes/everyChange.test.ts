import { addRemote as addToHub } from '../../simulator/server/remotes';
import {
  CATEGORY_CUSTOM_AC,
  CATEGORY_CUSTOM_TV,
  CATEGORY_CUSTOM_USER,
} from '../app/constants/remotes';
import { appStore } from '../app/store';
import { fetchListRoom } from '../device/house/loading';
import { inAllDevices, listOf, testChanges, wait } from '../testChanges';
import { deviceOf, rowOf, server } from '../testServer';
import { LEARN_TEMP } from './learnedAc';
import {
  type AcTempLimit,
  addTimeLimitAC,
  fixedRangeOf,
  hoursQuery,
  removeTimeLimitAC,
  setFixedRange,
  temperatureLimitsQuery,
  tempLimitsOf,
  updateTimeAndTempLimit,
  updateTimeLimitAC,
} from './limits';
import { addRemote, storeAcButtons, storeKeys } from './storing';

const air = () => deviceOf('Air-conditioner');
const hours = listOf(
  () => hoursQuery(air().id),
  ({ start, end }) => `${start} ${end}`,
);
/** The server may send the degrees as texts. */
const rangeText = ({ start, end, temp_min, temp_max }: Partial<AcTempLimit>) =>
  [start, end, temp_min, temp_max].join(' ');
const ranges = inAllDevices((device) => tempLimitsOf(device).map(rangeText));
/** The page reloads only the ranges, into the record. */
const rangesOnPage = {
  ...listOf(() => temperatureLimitsQuery(air().id), String),
  texts: () => tempLimitsOf(air()).map(rangeText),
};
const range = { start: '08:00', end: '09:00', temp_min: 20, temp_max: 25 };

const keys = inAllDevices(({ name, remote = [] }) =>
  JSON.stringify([name, Array.isArray(remote) && remote.map(({ key_value }) => key_value)]),
);
const key = (key_value: string) => ({ key_name: '', key_value });
const code = { key_learn: LEARN_TEMP, temp: 26, mode: 1, fan: 1 } as const;

/** Adds a new remote to the hub in the hall. */
function place(name: string, category: number) {
  const [house] = server.world.houses;
  const { device: hub } = rowOf('Infrared hub');
  const room = house?.rooms.find(({ rows }) => rows.some(({ device }) => device === hub));
  if (room) addToHub(server.world, hub, room, { name, category });
}

testChanges(
  {
    'Remote/addTimeLimitAC': [
      hours,
      () => addTimeLimitAC(air().id, { start: '08:00', end: '09:00' }),
    ],
    'Remote/updateTimeLimitAC': [
      hours,
      () =>
        updateTimeLimitAC(air().id, hours.last().collection_id, { start: '08:00', end: '09:00' }),
    ],
    'Collection/deleteAuto: hours of an air conditioner': [
      hours,
      () => removeTimeLimitAC(air().id, hours.last().collection_id),
    ],
    'Remote/setTempLimitAC': [ranges, () => updateTimeAndTempLimit(air(), () => [range])],
    'Remote/setTempLimitAC: on its page': [
      rangesOnPage,
      () => updateTimeAndTempLimit(air(), () => [range]),
    ],
    'Remote/updateDeviceAC': [
      inAllDevices((device) => rangeText(fixedRangeOf(device) ?? {})),
      () => setFixedRange(air(), { temp_min: 20, temp_max: 25 }),
    ],
    'Device/addDeviceRoot: a remote': [
      keys,
      () => addRemote(deviceOf('Infrared hub'), 'Projector', CATEGORY_CUSTOM_USER),
    ],
    'Remote/addButton': [keys, () => storeKeys(deviceOf('Old set'), { mute: key('HUSH') })],
    'Remote/updateButton': [keys, () => storeKeys(deviceOf('Known set'), { mute: key('HUSH') })],
    'Remote/addMultiButton': [
      keys,
      () => storeAcButtons(deviceOf('Old air'), [{ ...code, cmd: 'COOL' }]),
    ],
    'Remote/updateMultiButton': [
      keys,
      () => storeAcButtons(deviceOf('Known air'), [{ ...code, cmd: 'COOL' }]),
    ],
  },
  async () => {
    await addTimeLimitAC(air().id, { start: '20:00', end: '21:00' });
    for (const name of ['Old set', 'Known set']) place(name, CATEGORY_CUSTOM_TV);
    for (const name of ['Old air', 'Known air']) place(name, CATEGORY_CUSTOM_AC);
    const load = () => {
      appStore.dispatch(fetchListRoom());
      return wait();
    };
    await load();
    await storeKeys(deviceOf('Known set'), { mute: key('LOUD') });
    await storeAcButtons(deviceOf('Known air'), [{ ...code, cmd: 'WARM' }]);
    await load();
  },
);

test('keeps the keys that another phone has changed', async () => {
  const codesOf = (name: string) =>
    (rowOf(name).more.remote as { key_value: string }[]).map(({ key_value }) => key_value);

  const learned = (temp: number, cmd: string) => ({ ...code, temp, cmd });
  const [first, second, third] = [learned(25, 'A'), learned(26, 'B'), learned(27, 'C')];
  const before = [first, second, third];
  await storeAcButtons(deviceOf('Old air'), before);
  await storeAcButtons(deviceOf('Old air'), [first, second, learned(28, 'D')], before);
  await storeAcButtons(deviceOf('Old air'), [first, learned(26, 'E'), third], before);
  expect(codesOf('Old air').map((text) => JSON.parse(text).cmd)).toEqual(['A', 'E', 'D']);

  place('Own fan', CATEGORY_CUSTOM_USER);
  appStore.dispatch(fetchListRoom());
  await wait();
  const fan = { ...deviceOf('Own fan'), template: 2 };
  await storeKeys(fan, { wind: key('WIND') });
  await storeKeys(fan, { speed: key('FAST') });
  expect(codesOf('Own fan')).toEqual(['WIND', 'FAST']);
});

test('keeps both of two changes made at once', async () => {
  const other = { ...range, start: '10:00', end: '11:00' };
  void updateTimeAndTempLimit(air(), (limits) => [...limits, range]);
  void updateTimeAndTempLimit(air(), (limits) => [...limits, other]);
  void storeAcButtons(deviceOf('Old air'), [{ ...code, cmd: 'A' }]);
  void storeAcButtons(deviceOf('Old air'), [{ ...code, temp: 27, cmd: 'B' }]);
  await wait();
  expect(tempLimitsOf(air()).map(rangeText)).toEqual([range, other].map(rangeText));
  expect(rowOf('Old air').more.remote).toHaveLength(2);
});
