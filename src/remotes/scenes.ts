import { ACTION_OFF, ACTION_ON } from '../app/constants/actions';
import { POWER_OFF, POWER_ON } from '../app/constants/remotes';
import type { DeviceRecord } from '../app/records';
import { checkIsIrPro } from '../device/helpers/remotes';
import { type DeviceScenes, listedStates } from '../device/scenes';
import { stateOf } from './airConditioner';
import { acTimers } from './timers';

const conditions = listedStates(() => [
  { select: ACTION_ON, text: 'on', key_cdt: 'power', value: POWER_ON },
  { select: ACTION_OFF, text: 'off', key_cdt: 'power', value: POWER_OFF },
]);

const usual = (remote: DeviceRecord) => ({ ...stateOf(remote), power: POWER_ON, temp: 25 });

/** Only some hubs hear what somebody sets with the old remote. */
export const acScenes = (remote: DeviceRecord): DeviceScenes => ({
  actions: { ...acTimers, usual },
  conditions: checkIsIrPro(remote) ? conditions : undefined,
});
