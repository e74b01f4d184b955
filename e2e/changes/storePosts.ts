import { sharedArticles } from '../../simulator/server/articles';
import type { Change } from '../everyStep';
import { openStore } from '../steps';
import { userOf } from '../stories/checkout';
import { share, withShareSheet } from '../stories/posts';

export const changes: Record<string, Change> = {
  reportArticleShare: {
    steps: ['article/share'],
    async prepare(scene) {
      await withShareSheet(scene);
      await openStore(scene);
      await scene.page.getByRole('button', { name: 'Five lights for the evening' }).tap();
    },
    act: (scene) => share(scene, 'post.share'),
    isComplete: (scene) => sharedArticles(scene.simulation.world).has(`${userOf(scene)}/301`),
  },
};
