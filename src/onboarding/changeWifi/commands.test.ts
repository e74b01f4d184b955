import { app } from '../../app/feature';
import { sleep } from '../../app/helpers/async';
import { AppError } from '../../app/messages/errors';
import type { DeviceRecord } from '../../app/records';
import { device } from '../../device/feature';
import { gateways } from '../../device/lan/feature';
import * as request from '../../device/reach/request';
import * as states from '../../device/reach/requestStates';
import * as reach from '../../device/reach/responds';
import * as reasons from '../../device/reach/unreachable';
import { install } from '../../install';
import { setWifi } from './commands';

install([app, device, gateways]);

test('a device that still reports its network has not joined another one with the same name', async () => {
  jest.useFakeTimers();
  let isOnline = true;
  // It takes a moment to leave, and the password of the new network is wrong.
  jest.spyOn(request, 'sendToDevice').mockImplementation(() => {
    setTimeout(() => (isOnline = false), 3000);
    return true;
  });
  jest.spyOn(reach, 'responds').mockImplementation(async () => isOnline);
  jest.spyOn(states, 'requestAnyReply').mockImplementation(async () => {
    await sleep(100);
    if (!isOnline) throw new AppError('temporary');
    return { wallsw: 105, ssid: 'Home' };
  });
  jest
    .spyOn(reasons, 'unreachable')
    .mockReturnValue(new AppError('temporary', '', { key: 'deviceNotResponding' }));
  const lamp = { root_id: 'wallsw-1', root_type: 'wallsw', ssidWifi: 'Home' } as DeviceRecord;
  const result = setWifi(lamp, 'Home', 'wrong');
  await jest.advanceTimersByTimeAsync(90_000);
  expect(await result).toBe('offline');
});
