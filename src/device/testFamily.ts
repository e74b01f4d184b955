import { type DeviceFamily, none } from './family';
import { type KindRow, kindOf } from './kinds';

/** A family for tests: of kinds that the app knows, or of new ones. */
export const testFamily = (
  kinds: readonly string[],
  members: Partial<Omit<DeviceFamily, 'kinds'>> = {},
): DeviceFamily => ({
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
  name: kinds.join(),
  kinds: kinds.map(
    (kind): KindRow => kindOf(kind) ?? { kind, name: 'deviceTypeNameWithBtn.led', picture: {} },
  ),
  ...members,
});
