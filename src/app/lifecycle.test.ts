import { checkSessionSoon, installLifecycle } from './lifecycle';

test('messages on the broker trigger at most one session check in ten seconds, and the last one counts', async () => {
  jest.useFakeTimers();
  const checkSession = jest.fn().mockResolvedValue('valid');
  installLifecycle([{ checkSession }]);
  const signOut = jest.fn();
  for (let count = 0; count < 50; count++) {
    checkSessionSoon(signOut);
    await jest.advanceTimersByTimeAsync(20);
  }
  expect(checkSession).toHaveBeenCalledTimes(1);
  checkSession.mockResolvedValue('ended');
  await jest.advanceTimersByTimeAsync(10_000);
  expect(checkSession).toHaveBeenCalledTimes(2);
  expect(signOut).toHaveBeenCalledTimes(1);
});
