import { translate } from '../../app/texts/translate';
import { getDeviceListByTopicSub } from '../records/lookup';
import type { DeviceRemoval } from './family';

/** For hubs and gateways: the question whether to delete them names the devices that connect through them. */
export const hubRemoval: DeviceRemoval = {
  isHub: true,
  warning({ root_id, topicsub }) {
    const others = getDeviceListByTopicSub(topicsub).filter((device) => device.root_id !== root_id);
    const names = others.map(({ name }) => name).join(', ');
    return names ? { text: translate('device.connectThrough', { names }) } : undefined;
  },
};
