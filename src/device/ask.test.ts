import type { DeviceRecord } from '../app/records';
import { installSlices } from '../app/store';
import { answerQuestions, askDevice, NoAnswer } from './ask';
import type { Frame } from './family';
import { socketReducer } from './mqtt/slices';

installSlices({ socket: socketReducer } as never);

const device = { root_id: 'wallsw-1', root_type: 'wallsw' } as DeviceRecord;
const other = { root_id: 'wallsw-2', root_type: 'wallsw' } as DeviceRecord;
const reply = (frame: Frame, from = device) =>
  answerQuestions({ device: from, devices: [from], frame, road: 'mqtt', topic: '' });

const send = jest.fn(() => true);
const ask = (frame: Frame, more = {}) => {
  const heard = jest.fn();
  const answer = askDevice({ device, command: JSON.stringify(frame), send, ...more });
  answer.then(heard, heard);
  return { answer, heard };
};

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('only the answer to this question counts', async () => {
  const { answer, heard } = ask({ u: 7, wallsw: 130, index: 1, time: 5 });
  reply({ wallsw: 130, index: 1, time: 5 }, other);
  reply({ wallsw: 105, index: 1 });
  reply({ wallsw: 130, index: 0, time: 5 });
  reply({ wallsw: 130, index: 1, time: 9, u: 8 });
  await jest.advanceTimersByTimeAsync(0);
  expect(heard).not.toHaveBeenCalled();
  reply({ wallsw: 130, index: '1', time: 5, result: 1 });
  expect(await answer).toMatchObject({ result: 1 });
});

test('a device behind a gateway answers in the gateway’s words', async () => {
  const { answer } = ask({ gateway: 45, device_addr: 7, u: 7 });
  reply({ gateway: 45, device_addr: 8 });
  reply({ gateway: 45, device_addr: 7, percent: 3 });
  expect(await answer).toMatchObject({ percent: 3 });
});

test('an answer may have a code of its own and a further condition', async () => {
  const { answer } = ask(
    { wallsw: 314, id: 'aa' },
    {
      answers: [315],
      isAnswer: ({ id }: Frame) => id === 'aa',
    },
  );
  reply({ wallsw: 314, id: 'aa' });
  reply({ wallsw: 315, id: 'bb' });
  reply({ wallsw: 315, id: 'aa', ok: 1 });
  expect(await answer).toMatchObject({ ok: 1 });
});

test('silence and a road that fails are no answer', async () => {
  const silent = ask({ wallsw: 105 }, { timeout: 1000 });
  await jest.advanceTimersByTimeAsync(1000);
  expect(silent.heard.mock.calls[0][0]).toBeInstanceOf(NoAnswer);
  send.mockReturnValueOnce(false);
  const unsent = ask({ wallsw: 105 });
  await jest.advanceTimersByTimeAsync(0);
  expect(unsent.heard.mock.calls[0][0]).toBeInstanceOf(NoAnswer);
  await expect(askDevice({ device, command: '' })).rejects.toBeInstanceOf(NoAnswer);
  expect(jest.getTimerCount()).toBe(0);
});
