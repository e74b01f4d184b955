import * as session from '../app/session';
import { reloadPerHouse } from './perHouse';

test('loads again once the devices of another house have arrived', () => {
  const house = jest.spyOn(session, 'currentHouse');
  const choose = (id: string) => house.mockReturnValue({ id } as never);
  const reload = jest.fn();
  const { load, onHouseLoad } = reloadPerHouse(reload);
  choose('1');
  onHouseLoad();
  expect(reload).not.toHaveBeenCalled();
  load();
  onHouseLoad();
  expect(reload).toHaveBeenCalledTimes(1);
  choose('2');
  // The page requests its data before the devices of the house are loaded.
  load();
  onHouseLoad();
  onHouseLoad();
  expect(reload).toHaveBeenCalledTimes(3);
});
