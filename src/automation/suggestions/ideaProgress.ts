import {
  KEY_COLLECTION_SUGGEST_AUTO,
  KEY_COLLECTION_SUGGEST_PRESS,
} from '../../app/constants/storageKeys';
import { appStore } from '../../app/store';
import { setDataSuggestCollectionAuto, setDataSuggestCollectionPress } from '../slices';
import { automationIdeaKinds } from './automationIdeas';
import { suggestProgress } from './progress';
import { sceneIdeas } from './sceneIdeas';

export const sceneProgress = suggestProgress(
  KEY_COLLECTION_SUGGEST_PRESS,
  Object.keys(sceneIdeas),
  (state) => appStore.dispatch(setDataSuggestCollectionPress(state)),
);
export const automationProgress = suggestProgress(
  KEY_COLLECTION_SUGGEST_AUTO,
  automationIdeaKinds,
  (state) => appStore.dispatch(setDataSuggestCollectionAuto(state)),
);
