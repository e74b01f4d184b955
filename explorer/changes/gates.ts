import { wallGate } from '../../simulator/devices/gates';
import { setMeta } from '../../simulator/server/devices';
import { type DeviceRecord, gateRows, getAllDeviceByRoom } from '../app';
import type { Changes, State } from './changes';
import {
  firstRoomOf,
  flip,
  homeOf,
  other,
  request,
  rooms,
  rowId,
  untilNothingIsUnderWay,
} from './house';

const NAME = 'Gate';
const KEY = 'gate_sensor_type';
const ENDS = ['open', 'closed'];
const gateIn = (list: Parameters<typeof getAllDeviceByRoom>[0]) =>
  getAllDeviceByRoom(list).find(({ name }) => name === NAME) as DeviceRecord;
const sensorSettings = () =>
  gateRows.filter((row) => 'save' in row && row.icon.startsWith('leak')) as never as {
    save: (gate: DeviceRecord, type: number) => Promise<unknown>;
  }[];
const typesIn = (value = '') => value.split(',');
const describe = (value?: string): State =>
  Object.fromEntries(typesIn(value).map((type, end) => [`${ENDS[end]} position`, type]));
async function storedTypes() {
  const { data } = await request('Device/getInfo', { device_id: rowId(NAME) });
  return (data as DeviceRecord).meta?.find(({ meta_key }) => meta_key === KEY)?.value;
}

/** What the sensors of a gate report at its ends. The server stores both in one text. */
export const gateSensors: Changes = {
  title: 'sensors of a gate',
  build(world) {
    const room = firstRoomOf(world);
    world.addDevice(homeOf(world), room, wallGate, [NAME]);
    const row = room.rows.find(({ name }) => name === NAME);
    setMeta(world, String(row?.id), KEY, '0,1');
  },
  queries: () => [],
  shown: () => describe(gateIn(rooms())[KEY]?.value),
  stored: async () => describe(await storedTypes()),
  uses: Object.fromEntries(
    ENDS.map((name, end) => [
      `changes the sensor of the ${name} position`,
      {
        way: 'direct' as const,
        tap() {
          const gate = gateIn(rooms());
          const next = flip(typesIn(gate.gate_sensor_type?.value)[end]);
          return {
            wish: { [`${name} position`]: next },
            act: async () => sensorSettings()[end]?.save(gate, Number(next)),
          };
        },
      },
    ]),
  ),
  others: {
    async 'another phone changes the sensor of the closed position'() {
      await untilNothingIsUnderWay();
      const [open, closed] = typesIn(await storedTypes());
      const next = flip(closed);
      return other(
        'Device/addMeta',
        { data_id: rowId(NAME), meta_key: KEY, value: [open, next].join() },
        { 'closed position': next },
      );
    },
  },
};
