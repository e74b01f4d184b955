import { translate } from '../app/texts/translate';

/** Whether a request failed without a readable answer, which then says nothing about what was entered. */
export const isOutage = (error: unknown) =>
  [translate('noInternetText'), translate('error_load_data')].includes(String(error)) ||
  /JSON|Unexpected token/.test(String(error));
