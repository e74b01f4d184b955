import { asSentences } from './screenReader';

test('texts are separated by exactly one punctuation mark', () => {
  expect(asSentences('Failed', 'The lamp is offline.', '', 'Retry')).toBe(
    'Failed. The lamp is offline. Retry',
  );
  expect(asSentences('Is this yours?', undefined, 'Add it')).toBe('Is this yours? Add it');
});
