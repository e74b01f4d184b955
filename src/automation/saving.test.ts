import { loadNow } from '../app/server/change';
import { allHouses } from '../app/session';
import { appStore } from '../app/store';
import { setDataHouse } from '../house/slices/house';
import { startServer } from '../testServer';
import { automationsQuery } from './loading';
import { saveAutomation } from './saving';

startServer(({ execute }) => execute());

test('a new automation belongs to the house in which it was created, even if the user opens another one meanwhile', async () => {
  const [home, other] = allHouses() ?? [];
  const condition = [{ device_id: '1', key_cdt: 'alarm', compare: '=', value: '07:05' }];
  const actions = [{ device_id: '1', type: 'collection', action: 1, name: 'Evening' }];
  const saving = saveAutomation({ name: 'Late', type: '1', actions, condition } as never);
  appStore.dispatch(setDataHouse(other ?? null));
  await jest.advanceTimersByTimeAsync(1000);
  await saving;
  const namesIn = async (id?: string) =>
    (await loadNow(automationsQuery(id))).map((one) => one.name);
  expect(await namesIn(home?.id)).toContain('Late');
  expect(await namesIn(other?.id)).not.toContain('Late');
});
