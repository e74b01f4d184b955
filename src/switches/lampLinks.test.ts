import * as deviceRequest from '../device/reach/request';
import { features } from '../features';
import { install } from '../install';
import { onWifi, startHouse } from '../links/testHouse';
import { restoreLampLinks } from './lampLinks';

test('a switch that was reset gets its link with the lamps back, which stays disabled', async () => {
  install(features);
  const lamps = [1, 0].map((index) =>
    onWifi('dled', 1, {
      id: `lamp ${index}`,
      data_extra: { netkey: 'n', index, ledRole: index === 0 ? 1 : 0 },
    }),
  );
  const button = onWifi('wallsw3', 2, { data_extra: { led_swv3: { netkey: 'n' } } });
  startHouse([...lamps, onWifi('wallsw3'), button]);
  const send = jest.spyOn(deviceRequest, 'requestReply').mockResolvedValue({
    id: button.root_id,
    btn: 2,
    en: 2,
  });
  void restoreLampLinks(button);
  await jest.advanceTimersByTimeAsync(0);
  const [, [request] = []] = send.mock.calls;
  expect(request?.device.id).toBe(button.id);
  expect(JSON.parse(request?.command ?? '{}')).toMatchObject({ btn: 2, en: 2, netkey: 'n' });
});
