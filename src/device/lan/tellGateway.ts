import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { askDevice, NoAnswer } from '../ask';
import type { Frame } from '../family';
import { userNumber } from '../frames/DeviceCmd';
import { LanCmd } from '../frames/LanCmd';
import { getGateWayOfDeviceChild } from './gateway';

/**
 * Has the gateway of a device do something, and gives its answer once it has. Rejects with a text for the person.
 */
export async function tellGateway(device: DeviceRecord, command: string): Promise<Frame> {
  const gateway = getGateWayOfDeviceChild(device) ?? device;
  let answer: Frame;
  try {
    // What is new is answered with the id that it was given.
    const isAnswer = ({ u }: Frame) => u === undefined || equalVal(u as Numeric, userNumber());
    answer = await askDevice({ device: gateway, command, isAnswer });
  } catch (error) {
    throw error instanceof NoAnswer
      ? translate('deviceSilent', { nameDevice: gateway.name })
      : error;
  }
  if (answer.result !== undefined && !equalVal(answer.result as Numeric, LanCmd.RESULT_SUCCESS))
    throw translate('settingFail');
  return answer;
}
