import { KEY_NAME_CONFIG_ERRORS } from '../../app/constants/routes';
import type { TYPE_QR_GENERATE_MESH, TYPE_QR_GENERATE_WF } from '../../app/constants/setup';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { Id } from '../../app/records';
import { translate } from '../../app/texts/translate';

/** What the pages of set-up errors are told. */
export interface ConfigErrorInfo {
  /** the error itself, in the words of the server, the phone or the device */
  code?: string;
  /** explains it to the person */
  message?: string;
  /** ISO 8601 */
  timestamp?: string;
  /** of the device */
  id?: Id;
}

/** From where the page of errors is opened; it decides where the back arrow leads. */
export type ConfigOrigin = typeof TYPE_QR_GENERATE_WF | typeof TYPE_QR_GENERATE_MESH;

/** How to try again what has failed; routes hold no functions. */
const retries = new WeakMap<ConfigErrorInfo, () => unknown>();
export const retryOf = (error: ConfigErrorInfo) => retries.get(error);

export function showConfigError(told: ConfigErrorInfo, from?: ConfigOrigin, retry?: () => unknown) {
  const error = { timestamp: new Date().toISOString(), ...told };
  if (retry) retries.set(error, retry);
  RootNavigator.navigate(KEY_NAME_CONFIG_ERRORS, { from, error });
}

/** The error as it is shown: nothing in it is missing. */
export function shownError({ code, message, timestamp, id }: ConfigErrorInfo) {
  const unknown = translate('config.errorDefault');
  return {
    code: code || unknown,
    message: message || unknown,
    timestamp: timestamp || new Date().toISOString(),
    id: id || 'N/A',
  };
}
