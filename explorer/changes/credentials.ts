import { newLock } from '../../simulator/devices/locks';
import {
  addDataUnlock,
  credentialsQuery,
  type DeviceRecord,
  deleteArrData,
  getAllDeviceByRoom,
  inTurn,
  loadNow,
} from '../app';
import type { Changes, State } from './changes';
import { listOf, loaded } from './entries';
import { firstRoomOf, other, request, rooms } from './house';

const lock = () =>
  getAllDeviceByRoom(rooms()).find(({ name }) => name === 'Front door') as DeviceRecord;
const query = () => credentialsQuery(lock());
type Credential = ReturnType<typeof all>[number];
const all = () => listOf(query());
const describe = (list: readonly Credential[]): State =>
  Object.fromEntries(list.map(({ unlock_id, name }) => [`code ${unlock_id}`, name]));
const credential = (unlock_id: string, name: string) => ({
  unlock_id,
  name,
  unlock_method: '3',
  password: '',
  unlock_type: '1',
  status: '1',
  card_id: '',
  limit_time: '',
});
/** The app's jobs for a lock also run one after the other. */
const inOrder = <T>(act: () => Promise<T>) => inTurn('codes', act);
const numberOf = (n: number) => String(1 + (n % 3));

/** The names of the codes that a lock accepts */
export const credentials: Changes = {
  title: 'codes of a lock',
  build(world) {
    world.place(newLock(world), firstRoomOf(world), ['Front door']);
  },
  prepare: async () => void (await addDataUnlock(lock(), credential('1', 'Ours'))),
  queries: () => [query()],
  shown: () => describe(all()),
  stored: async () => describe(await loaded(query())),
  uses: {
    'adds or renames a code': {
      way: 'busy',
      tap(n) {
        const [id, name] = [numberOf(n), `Code ${n}`];
        return {
          wish: { [`code ${id}`]: name },
          act: () => inOrder(() => addDataUnlock(lock(), credential(id, name))),
        };
      },
    },
    'deletes a code': {
      way: 'busy',
      load: () => loadNow(query()),
      tap(n) {
        const one = all().at(n % Math.max(all().length, 1));
        return (
          one && {
            wish: { [`code ${one.unlock_id}`]: undefined },
            act: () => inOrder(() => deleteArrData(lock(), [one.id])),
          }
        );
      },
    },
  },
  others: {
    'another phone renames a code': (n) =>
      other(
        'Lock/addUnlock',
        { device_id: lock().id, ...credential(numberOf(n), `Other ${n}`) },
        { [`code ${numberOf(n)}`]: `Other ${n}` },
      ),
    async 'another phone deletes the first code'() {
      // This phone may still show a code that was deleted and added again, with another id.
      const { data } = await request('Lock/getListUnlock', { device_id: lock().id });
      const [one] = (data as { password: Credential[] }).password;
      return (
        one &&
        other(
          'Lock/deleteMultiUnlock',
          { device_id: lock().id, arr_id: JSON.stringify([one.id]) },
          { [`code ${one.unlock_id}`]: undefined },
        )
      );
    },
  },
};
