import * as routes from '../app/constants/routes';
import type { Feature } from '../feature';
import { unlinkRemoved } from './removal';
import { DeleteLinkZelScreen } from './sceneButtons/DeleteLinkZelScreen';
import { sceneButtons } from './sceneButtons/family';
import { LinkSwitchOfflineZelScreen } from './sceneButtons/LinkSwitchOfflineZelScreen';
import { LinkSwitchWithZelScreen } from './sceneButtons/LinkSwitchWithZelScreen';
import { sceneButtonGatewayReplies, sceneButtonReplies } from './sceneButtons/replies';
import { linkDeviceReducer, zelDeviceReducer } from './slices';
import { en } from './texts/en';

export const links = {
  slices: { link: linkDeviceReducer, zelDevice: zelDeviceReducer },
  texts: { en: () => en, vi: () => en },
  families: [sceneButtons],
  deviceReplies: sceneButtonReplies,
  gatewayReplies: sceneButtonGatewayReplies,
  screens: {
    [routes.KEY_LINK_SWITCH_ZEL_SCREEN]: { component: () => LinkSwitchWithZelScreen },
    [routes.KEY_LINK_SWITCH_OFFLINE_ZEL_SCREEN]: { component: () => LinkSwitchOfflineZelScreen },
    [routes.KEY_DELETE_LINK_ZEL_SCREEN]: { component: () => DeleteLinkZelScreen },
  },
  onDeviceRemove: unlinkRemoved,
} satisfies Feature;
