import { LED_CHILD, LED_ROOT } from '../app/constants/kinds';
import { appStore } from '../app/store';
import { getDeviceById } from '../device/records/lookup';
import { features } from '../features';
import { install } from '../install';
import { onWifi, sendReport, startHouse } from '../links/testHouse';
import { broker } from '../platform/mqtt/fake';
import { changeRoot } from './ledRoot';

const lampAt = (index: number) =>
  onWifi('dled', index + 1, {
    root_id: `dled-0123456789A${index}`,
    topicsub: `u/15/dled-${index}/n`,
    topicpub: `u/15/dled-${index}/n/ok`,
    data_extra: { netkey: 'n', index, ledRole: index ? LED_CHILD : LED_ROOT },
  });

beforeAll(() => install(features));

test.each([
  ['changes the roles if only the reply was lost', true],
  ['keeps the roles if the lamps reject the change', false],
])('%s', async (_, hasChanged) => {
  appStore.dispatch({ type: 'INIT_USER', dataUser: { id: 15, token_id: 't' } });
  const [root, lamp] = [lampAt(0), lampAt(1)];
  startHouse([root, lamp]);
  const socket = await broker.connect({ onMessage: () => {}, onClose: () => {} } as never);
  appStore.dispatch({ type: 'CONNECT_COMPLETE', socket });

  void changeRoot(root, lamp);
  await jest.advanceTimersByTimeAsync(100);
  if (!hasChanged) sendReport(root.id, { dled: 218, index: 1, result: 0 });
  await jest.advanceTimersByTimeAsync(10_000);
  if (hasChanged) sendReport(lamp.id, { dled: 105 });
  await jest.advanceTimersByTimeAsync(100);
  const [first, second] = hasChanged ? [lamp, root] : [root, lamp];
  expect(getDeviceById(first.id)?.data_extra).toMatchObject({ index: 0, ledRole: LED_ROOT });
  expect(getDeviceById(second.id)?.data_extra).toMatchObject({ index: 1, ledRole: LED_CHILD });
});
