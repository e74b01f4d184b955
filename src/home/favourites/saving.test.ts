import { loadNow } from '../../app/server/change';
import { allHouses } from '../../app/session';
import { favouriteScenesQuery, scenesQuery } from '../../automation/loading';
import { favouriteDevicesQuery } from '../../device/house/favourites';
import { changeHouse } from '../../house/houses';
import { startServer } from '../../testServer';
import { saveFavourites } from './saving';

startServer(({ execute }) => execute());

test('favourites are saved in their own house, even if the user opens another one meanwhile', async () => {
  const [home, other] = allHouses() ?? [];
  if (!home || !other) throw new Error('There is only one house');
  const idsOf = (list: readonly { id: unknown }[]) => list.map(({ id }) => String(id));
  const scenes = idsOf(await loadNow(scenesQuery()));
  const known = idsOf(await loadNow(favouriteScenesQuery()));
  const added = scenes.filter((id) => !known.includes(id)).slice(0, 1);
  const devices = await loadNow(favouriteDevicesQuery());
  const saving = saveFavourites(
    { saved: devices, ids: devices.slice(1), hasChanges: true },
    { saved: known, ids: [...known, ...added], hasChanges: true },
  );
  changeHouse(other);
  await jest.advanceTimersByTimeAsync(1000);
  await saving;
  expect(idsOf(await loadNow(favouriteScenesQuery(home.id)))).toEqual([...known, ...added]);
  expect(idsOf(await loadNow(favouriteScenesQuery(other.id)))).not.toContain(added[0]);
});
