import { written } from '../platform/ownModules/fake';
import { followSeason } from './seasonalIcon';

const tet = { timeStart: '2025-01-20 00:00:00', timeEnd: '2025-02-05 00:00:00' };
const noel = { timeStart: '2024-12-20 00:00:00', timeEnd: '2024-12-27 00:00:00' };

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test.each([
  ['in one season, also with the other one named', '2024-12-24', { tet, noel }, 'tet', 'Noel01'],
  ['in the other one', '2025-01-29', { tet, noel }, 'Noel01', 'tet'],
  ['between the seasons', '2025-01-05', { tet, noel }, 'Noel01', 'Default'],
  ['at the very start of one', '2025-01-20 00:00:00', { tet }, 'Default', 'Default'],
  ['with half a season', '2024-12-24', { noel: { ...noel, timeEnd: '' } }, 'tet', 'tet'],
  ['with no season named', '2024-12-24', null, 'tet', 'tet'],
])('%s', async (_, now, seasons, before, after) => {
  jest.setSystemTime(new Date(`${now.length > 10 ? now : `${now} 12:00:00`}`));
  written.icon = before;
  await followSeason(seasons);
  expect(written.icon).toBe(after);
});
