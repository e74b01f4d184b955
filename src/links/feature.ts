import * as routes from '../app/constants/routes';
import type { Feature } from '../feature';
import { unlinkRemoved } from './removal';
import { DeleteLinkZelScreen } from './sceneButtons/DeleteLinkZelScreen';
import { sceneButtons } from './sceneButtons/family';
import { LinkSwitchOfflineZelScreen } from './sceneButtons/LinkSwitchOfflineZelScreen';
import { LinkSwitchWithZelScreen } from './sceneButtons/LinkSwitchWithZelScreen';
import { sceneButtonGatewayReplies, sceneButtonReplies } from './sceneButtons/replies';
import { ChannelSensorsScreen } from './sensors/ChannelSensorsScreen';
import { ListSwitchLinkWithPv41Screen } from './sensors/ListSwitchLinkWithPv41Screen';
import { sensorLinkGatewayReplies, sensorLinkReplies } from './sensors/replies';
import { linkDeviceReducer, zelDeviceReducer } from './slices';
import { en } from './texts/en';

export const links = {
  slices: { link: linkDeviceReducer, zelDevice: zelDeviceReducer },
  texts: { en: () => en, vi: () => en },
  families: [sceneButtons],
  deviceReplies: { ...sceneButtonReplies, ...sensorLinkReplies },
  gatewayReplies: { ...sceneButtonGatewayReplies, ...sensorLinkGatewayReplies },
  screens: {
    [routes.KEY_LINK_SWITCH_ZEL_SCREEN]: { component: () => LinkSwitchWithZelScreen },
    [routes.KEY_LINK_SWITCH_OFFLINE_ZEL_SCREEN]: { component: () => LinkSwitchOfflineZelScreen },
    [routes.KEY_DELETE_LINK_ZEL_SCREEN]: { component: () => DeleteLinkZelScreen },
    [routes.KEY_NAV_LINK_SWITCH_PV41_SCREEN]: { component: () => ListSwitchLinkWithPv41Screen },
    [routes.KEY_NAME_SWITCH_LINKED_PV41]: { component: () => ChannelSensorsScreen },
  },
  onDeviceRemove: unlinkRemoved,
} satisfies Feature;
