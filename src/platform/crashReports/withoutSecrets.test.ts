import { withoutSecrets } from './withoutSecrets';

test.each([
  ['404 for https://a.example/b?token_id=abc&x=1 at once', '404 for https://a.example/b?… at once'],
  ['{"password":"home 2580","name":"x"}', '{"password":…,"name":"x"}'],
  ['token_id=abc, next', 'token_id=…, next'],
  ['Authorization: Bearer a.b.c failed', 'Authorization: … a.b.c failed'],
  ['user lan@example.com, +84912345678', 'user …, …'],
  [
    'TypeError: a.b is not a function\n    at c (main.js:12:3456)',
    'TypeError: a.b is not a function\n    at c (main.js:12:3456)',
  ],
])('%s', (text, reported) => {
  expect(withoutSecrets(text)).toBe(reported);
});
