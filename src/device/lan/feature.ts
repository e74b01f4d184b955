import { appStore } from '../../app/store';
import { none } from '../family';
import type { DeviceManifest } from '../manifest';
import { radioGateways } from './kinds';
import { MDNSListener } from './MDNSListener';
import { gatewayReplied } from './replies';
import {
  disconnectTcpSuccess,
  GatewayReducer,
  lanEffects,
  RegisterDeviceChildLanReducer,
  tcpReducer,
} from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

/** Gateways, and the connection to one in the same network. */
export const gateways = {
  slices: {
    tcp: tcpReducer,
    gatewayProcess: GatewayReducer,
    regiSterDeviceChildLanReducer: RegisterDeviceChildLanReducer,
  },
  effects: lanEffects,
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  overlays: [MDNSListener],
  families: [
    // Nothing can be told to them but what all devices are told.
    {
      name: 'radioGateways',
      kinds: radioGateways,
      ...none(
        'knows',
        'remotes',
        'firmware',
        'recover',
        'onReply',
        'askState',
        'askStates',
        'onLoad',
        'screen',
        'control',
        'turn',
        'info',
        'removal',
        'sharing',
        'bluetooth',
        'timers',
        'scenes',
        'tile',
        'placement',
        'liveView',
        'reportFields',
        'askNetworks',
        'turnBlindly',
        'links',
        'trial',
      ),
    },
  ],
  roads: { gateway: { onReply: gatewayReplied } },
  onSignOut: () => void appStore.dispatch(disconnectTcpSuccess()),
} satisfies DeviceManifest;
