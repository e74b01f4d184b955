import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import type { Frame } from '../family';
import { orderDevice } from '../settings';
import { getGateWayOfDeviceChild } from './gateway';

/** `id` of what is new: the answer names the one that it was given */
const NEW = 255;

/** All phones hear what a gateway tells of an automation; the answer does not say who has asked. */
const isAbout = (asked: Frame, { id }: Frame) =>
  asked.id === undefined || id === undefined || equalVal(asked.id, NEW) || equalVal(asked.id, id);

/** Has the gateway of a device do something, and gives its answer once it has. Rejects with a text for the person. */
export const tellGateway = (device: DeviceRecord, command: string): Promise<Frame> =>
  orderDevice({
    ...{ device: getGateWayOfDeviceChild(device) ?? device, command },
    isAnswer: (answer) => isAbout(JSON.parse(command), answer),
  });
