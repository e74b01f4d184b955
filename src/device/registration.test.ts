import { currentHouse } from '../app/session';
import { deviceOf, rowOf, startServer } from '../testServer';
import { extraOf } from './extraOf';
import { addDeviceRootWithData } from './registration';

startServer(({ execute }) => execute());

test('a device that is added again gets new settings, and keeps the time zone of its guests', async () => {
  const { more } = rowOf('Study door');
  more.data_extra = { ttlock_data: { lockData: 'old' }, savingMode: true, hoursZone: 'Asia/Tokyo' };
  const settings = { ttlock_data: { lockData: 'new' } };
  const adding = addDeviceRootWithData({
    root_id: deviceOf('Study door').root_id,
    home_id: currentHouse()?.id ?? '',
    data_extra: JSON.stringify(settings),
  });
  await jest.advanceTimersByTimeAsync(1000);
  await adding;
  expect(extraOf(more)).toEqual({ ...settings, hoursZone: 'Asia/Tokyo' });
});
