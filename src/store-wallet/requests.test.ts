import { getSpin } from './requests';

test('a spin is spent once, though the connection breaks off', async () => {
  const fetch = jest.spyOn(globalThis, 'fetch').mockRejectedValue(new Error('Lost'));
  await expect(getSpin(5)).rejects.toBeTruthy();
  expect(fetch).toHaveBeenCalledTimes(1);
});
