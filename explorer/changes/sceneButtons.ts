import { collectionsQuery, loadNow, saveScenes } from '../app';
import type { Changes, State } from './changes';
import { listOf, loaded } from './entries';
import { lamp } from './house';

const entries = () => listOf(collectionsQuery());
const KEYS = [5, 6];
/** The scenes of each key. If the server had two entries for a key, both would run. */
function describe(list: ReturnType<typeof entries>): State {
  const state: State = {};
  for (const { button, actions = [] } of list) {
    const key = `new key ${button}`;
    const scenes = actions.map(({ action }) => action).join(' and ');
    state[key] = [state[key], scenes].filter(Boolean).join();
  }
  return state;
}

/** Which scenes the keys of a scene button run */
export const sceneButtons: Changes = {
  title: 'scene buttons',
  prepare: async () => void (await saveScenes(lamp(), 6, [{ id: 1, name: 'Early' }])),
  queries: () => [collectionsQuery()],
  shown: () => describe(entries()),
  stored: async () => describe(await loaded(collectionsQuery())),
  uses: Object.fromEntries(
    KEYS.map((key) => [
      `chooses the scene of key ${key}`,
      {
        way: 'busy' as const,
        load: () => loadNow(collectionsQuery()),
        tap: (n: number) => ({
          wish: { [`new key ${key}`]: String(2 + n) },
          act: () => saveScenes(lamp(), key, [{ id: 2 + n, name: `Scene ${n}` }]),
        }),
      },
    ]),
  ),
  others: {},
};
