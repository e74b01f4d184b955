import { linkMeter } from '../../simulator/server/automations';
import type { House } from '../../simulator/world';
import { TYPE_LINK_TWO_ELECTRIC_METER } from '../app/constants/collections';
import { equalVal } from '../app/helpers/values';
import { queryClient } from '../app/server/queryClient';
import { automationsQuery } from '../automation/loading';
import { deleteDeviceAndSendCmdIfNeed } from '../device/setup/removal';
import { deviceOf, rowOf, server, startServer } from '../testServer';
import { loadLinkedSwitch } from './linkedSwitch';

let isOutage = false;
startServer(({ path, execute }) => {
  if (isOutage && path === 'Collection/deleteAuto') throw new TypeError('Network request failed');
  return execute();
});
afterEach(() => {
  isOutage = false;
});

const links = async () =>
  (await queryClient.fetchQuery({ ...automationsQuery(), staleTime: 0 })).filter(({ type }) =>
    equalVal(type, TYPE_LINK_TWO_ELECTRIC_METER),
  );
const remove = async (name: string) => {
  await deleteDeviceAndSendCmdIfNeed(deviceOf(name));
  await jest.advanceTimersByTimeAsync(100);
};

test.each(['Second line', 'Workshop breaker'])(
  'the link of a meter is deleted together with "%s"',
  async (name) => {
    expect(await links()).toHaveLength(1);
    await remove(name);
    expect(await links()).toHaveLength(0);
    expect(server.complaints).toEqual([]);
  },
);

test('a meter shows its new switch, even if the link with a removed one remains', async () => {
  isOutage = true;
  await remove('Second line');
  const { world } = server;
  linkMeter(world, world.houses[0] as House, [rowOf('Ceiling lamp'), rowOf('Workshop breaker')]);
  expect(await links()).toHaveLength(2);
  await loadLinkedSwitch(deviceOf('Workshop breaker'));
  expect(deviceOf('Workshop breaker').switchLinkedInfo).toMatchObject({ name: 'Ceiling lamp' });
});
