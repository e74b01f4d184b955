import type { DeviceRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { slice } from '../../app/slice';
import { appStore } from '../../app/store';
import { answerQuestions } from '../../device/ask';
import { getDeviceById } from '../../device/lookup';
import { sendCommand } from '../../device/mqtt/send';
import { roomReducer, setRoom } from '../../device/slices/room';
import { install } from '../../install';
import { changeNetwork } from '../../platform/network/fake';
import { inReach } from '../../platform/wifi/fake';
import { DoorCmd } from '../commands';
import { secureOwnWifi, wifiPasswordOf } from './password';
import { ownWifiRoad } from './road';
import { joinedId, joinWifi } from './visit';

jest.mock('expo-crypto', () => ({ getRandomBytes: (length: number) => Array(length).fill(17) }));

const roads = { door: ownWifiRoad };
install([{ slices: { user: slice({ id: 15, token_id: 't' }, {}), room: roomReducer }, roads }]);

const record = (more: object) =>
  ({
    id: 'd',
    root_id: 'sdoor6-1',
    root_type: 'sdoor6',
    topicpub: 'd/ok',
    ...more,
  }) as DeviceRecord;
const door = () => getDeviceById('d') as DeviceRecord;

beforeEach(() => {
  jest.useFakeTimers();
  appStore.dispatch(setRoom([{ id: 'r', devices: [record({ device_role: '1' })] }] as never));
});
afterEach(() => jest.useRealTimers());

test('only the door in whose Wi-Fi the phone is hears it there, and only while it is there', async () => {
  const sent = jest.spyOn(RequestClient, 'postApiRequestControlDoor').mockRejectedValue('silent');
  inReach.set('sdoor6-1', '');
  await joinWifi(door());
  expect(joinedId()).toBeUndefined();
  await jest.advanceTimersByTimeAsync(3000);
  expect(joinedId()).toBe('sdoor6-1');

  sent.mockClear();
  const command = DoorCmd.control(door(), 1);
  expect(sendCommand(door(), command)).toBe(true);
  expect(sent).toHaveBeenCalledTimes(1);
  expect(sendCommand(record({ root_id: 'lamp', root_type: 'wallsw' }), command)).toBe(false);

  // Mobile phones do not always tell the name of the next network.
  changeNetwork({ type: 'cellular', details: null });
  expect(joinedId()).toBeUndefined();
  expect(sendCommand(door(), command)).toBe(false);
});

test.each([
  [6, undefined],
  [1, '7777777777777'],
])('a new password counts once the door has taken it: %s', async (result, kept) => {
  const post = jest
    .spyOn(RequestClient, 'post')
    .mockImplementation(async (_, { token_id: _token, ...entry }) => ({
      status: true,
      message: '',
      data: { id: 'm', ...entry } as never,
    }));
  post.mockClear();
  const send = jest.spyOn(ownWifiRoad, 'send').mockReturnValue(true);
  const securing = secureOwnWifi(door());
  const frame = { sdr: 160, u: 15, result };
  answerQuestions({ device: door(), devices: [door()], frame, road: 'mqtt', topic: 'd/ok' });
  await securing;
  await jest.advanceTimersByTimeAsync(0);
  expect(wifiPasswordOf(door())).toBe(kept);
  send.mockRestore();
});
