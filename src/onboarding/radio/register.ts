import { getUrlWithParams } from '../../app/helpers/values';
import { getURLWithSignSovelan } from '../../app/server/sign';
import { ApiUrlTable } from '../../app/server/urls';

const LOCKED = -1;
const REFUSED = 0;

/** Tells the maker's server of a new radio device. Gives its id there; fails with a text for staff. */
export async function registerRadioDevice(device_id: string, type: string): Promise<string> {
  const url = getUrlWithParams(ApiUrlTable.registerDevice(), { device_id, type, num_data: 1 });
  const response = await fetch(getURLWithSignSovelan(url));
  const answer = response.ok ? await response.json() : REFUSED;
  if (answer === LOCKED) throw 'Link đăng ký đang bị khoá';
  if (!answer?.id) throw 'Đăng ký thất bại';
  return String(answer.id);
}
