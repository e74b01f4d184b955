import { products } from '../../../simulator/houses/factory';
import type { DeviceRecord } from '../../app/records';
import { accountOf, server, startServer } from '../../testServer';
import { removeUserDefaultOfDeviceRoot } from './ReleaseSteps';

let losesReply = false;
startServer(async ({ path, execute }) => {
  const reply = await execute();
  if (path !== 'Device/removeUserDefault' || !losesReply) return reply;
  losesReply = false;
  throw new TypeError('The reply is lost');
});

test('a device is released once, although the reply was lost', async () => {
  accountOf('Lan Tran').role_id = 1;
  const [product] = products(server.world);
  if (!product) throw new Error('The factory has no products');
  const { id, model } = product.device;
  const release = () =>
    removeUserDefaultOfDeviceRoot({ root_id: id, root_type: model.kind } as DeviceRecord);
  losesReply = true;
  const releasing = release();
  await jest.advanceTimersByTimeAsync(15_000);
  await releasing;
  expect(products(server.world)).not.toContain(product);
  expect(server.complaints).toEqual([]);
});
