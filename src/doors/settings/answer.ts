import type { Frame } from '../../device/family';
import type { ToldSetting } from '../../device/settings';
import { ERROR_CODE_DOOR_SUCCESS, handlerErrorDoor } from '../../entrances/errors';

/** A door says in a number of its own why it refuses. */
export const doorAnswer: ToldSetting<unknown>['answer'] = {
  refusal: ({ result }: Frame) =>
    result === undefined || result === ERROR_CODE_DOOR_SUCCESS
      ? undefined
      : handlerErrorDoor(result),
};
