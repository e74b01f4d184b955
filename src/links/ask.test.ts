import { appStore } from '../app/store';
import { MqttControlNew } from '../device/mqtt/send';
import { install } from '../install';
import { broker } from '../platform/mqtt/fake';
import { tellLink } from './ask';
import { linkFeatures, onWifi, say, startHouse } from './testHouse';

beforeAll(() => install(linkFeatures));

const light = onWifi('wallsw3');

test.each<[string, number | undefined | 'nothing', boolean]>([
  ['a switch that says yes', 1, true],
  ['one that only repeats what it was told', undefined, true],
  ['one that refuses', 0, false],
  ['one that is silent', 'nothing', false],
])('%s', async (_, result, isDone) => {
  startHouse([light]);
  const socket = await broker.connect({ onMessage: () => {}, onClose: () => {} } as never);
  appStore.dispatch({ type: 'CONNECT_COMPLETE', socket });
  await jest.advanceTimersByTimeAsync(1);
  broker.published = [];
  const told = tellLink({ device: light, command: '{"wallsw3":324,"u":15}' });
  await jest.advanceTimersByTimeAsync(100);
  expect(broker.published.map((sent) => MqttControlNew.decryptCmdFromMessage(light, sent))).toEqual(
    ['{"wallsw3":324,"u":15}'],
  );
  if (result !== 'nothing') say(light.id, { wallsw3: 324, result });
  await jest.advanceTimersByTimeAsync(20_000);
  expect(await told).toBe(isDone);
});
