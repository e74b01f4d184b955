import { listOf, testChanges } from '../testChanges';
import { deviceOf } from '../testServer';
import { collectionsQuery, saveScenes } from './sceneButtons/editing';

const button = () => deviceOf('Attic button');
const scenes = listOf(
  collectionsQuery,
  ({ button: value, actions = [] }) => `${value} ${actions.map(({ action }) => action)}`,
);

testChanges(
  {
    'Collection/addAuto: scenes of a key': [
      scenes,
      () => saveScenes(button(), 5, [{ id: 1, name: 'Late' }]),
    ],
    'Collection/updateAuto: scenes of a key': [
      scenes,
      () => saveScenes(button(), 6, [{ id: 2, name: 'Late' }]),
    ],
  },
  () => saveScenes(button(), 6, [{ id: 1, name: 'Early' }]),
);
