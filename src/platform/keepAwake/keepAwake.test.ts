const mockTags = new Set<string | undefined>();
jest.mock('expo-keep-awake', () => ({
  activateKeepAwakeAsync: async (tag?: string) => void mockTags.add(tag),
  deactivateKeepAwake: async (tag?: string) => void mockTags.delete(tag),
}));
const { keepAwake } = jest.requireActual<typeof import('./index')>('./index');

const settle = () => new Promise((done) => setTimeout(done));

test('the screen stays on until the last task has ended', async () => {
  const endFirst = keepAwake();
  await settle();
  endFirst();
  const endSecond = keepAwake();
  await settle();
  expect(mockTags.size).toBe(1);
  endSecond();
  await settle();
  expect(mockTags.size).toBe(0);
});
