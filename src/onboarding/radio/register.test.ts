import { registerRadioDevice } from './register';

const answer = (body: unknown) =>
  jest.spyOn(globalThis, 'fetch').mockResolvedValue(new Response(JSON.stringify(body)));

test.each([
  [0, 'Đăng ký thất bại'],
  [-1, 'Link đăng ký đang bị khoá'],
  [{}, 'Đăng ký thất bại'],
])('the answer %j registers nothing', async (body, text) => {
  answer(body);
  await expect(registerRadioDevice('ZOV1RF', 'rfdoor')).rejects.toBe(text);
});

test('the server is told the kind, and gives the id', async () => {
  const request = answer({ id: 'ZOV1RF' });
  expect(await registerRadioDevice('ZOV1RF', 'rfdoor')).toBe('ZOV1RF');
  expect(String(request.mock.calls[0]?.[0])).toMatch(
    /device_id=ZOV1RF&type=rfdoor&num_data=1&app_role=\d+&signature=/,
  );
});
