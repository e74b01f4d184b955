import { act, renderHook } from '@testing-library/react-native';
import { sleep } from '../../app/helpers/async';
import { temporary } from '../../app/messages/errors';
import { saveChoice, useChoice } from './choice';

test('the last choice wins, and is shown until the device has stored it', async () => {
  const { result } = renderHook(() => useChoice('sound'));
  const stored: number[] = [];
  let finish = () => {};
  const choose = (value: number, reply: Promise<unknown>) =>
    saveChoice('sound', value, async () => {
      stored.push(value);
      await reply;
    });
  const isLost = new Promise<void>((_, reject) => {
    finish = () => reject(temporary('has_an_error'));
  });
  let saving: Promise<unknown> = Promise.resolve();
  await act(async () => {
    saving = Promise.all([choose(1, isLost)]);
    await sleep(0);
    saving = Promise.all([saving, choose(2, sleep(0)), choose(3, sleep(0))]);
  });
  expect([stored, result.current]).toEqual([[1], { value: 3 }]);
  finish();
  await act(async () => {
    await saving;
    await sleep(0);
  });
  expect([stored, result.current]).toEqual([[1, 3], undefined]);
  await act(() => expect(choose(4, isLost)).rejects.toThrow());
});
