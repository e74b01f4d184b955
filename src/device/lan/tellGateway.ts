import type { DeviceRecord } from '../../app/records';
import type { Frame } from '../family';
import { orderDevice } from '../settings';
import { getGateWayOfDeviceChild } from './gateway';

/** Has the gateway of a device do something, and gives its answer once it has. Rejects with a text for the person. */
export const tellGateway = (device: DeviceRecord, command: string): Promise<Frame> =>
  orderDevice({
    ...{ device: getGateWayOfDeviceChild(device) ?? device, command },
    // What is new is answered with the id that it was given.
    isAnswer: () => true,
  });
