import { HomeHeader, type HomeHeaderProps } from '../header/HomeHeader';
import { RenderBotScreen } from '../header/RenderBotScreen';
import { NotifyAgent, NotifyAppVersion } from '../header/StatusStrips';
import type { Refreshable } from '../life';
import { BannerSuggestScreen } from '../notices/BannerSuggestScreen';
import { ConnectionLine } from './ConnectionLine';

export interface HomeAreasProps extends HomeHeaderProps {
  /** An area that loads something of its own puts its `onRefresh` here. */
  collectionSuggestRef: Refreshable;
}

/** What the home screen shows above the rooms, from the top: one component an area. */
export function HomeAreas({ collectionSuggestRef: _, ...openers }: HomeAreasProps) {
  return (
    <>
      <HomeHeader {...openers} />
      <RenderBotScreen />
      <ConnectionLine />
      <NotifyAppVersion />
      <NotifyAgent />
      <BannerSuggestScreen />
    </>
  );
}
