import { KEY_AFFILIATE_ID } from '../../app/constants/storageKeys';
import { convertDateToStr } from '../../app/helpers/dates';
import { getLocalStorage, removeText } from '../../app/storage';
import { houseNow } from '../../app/time';

/** Who has brought the buyer to the store with a link. It counts for a while, the last day included. */
export async function checkAffiliateID(): Promise<string | undefined> {
  const link = await getLocalStorage<{ affiliate_id: string; due_date: string }>(KEY_AFFILIATE_ID);
  if (!link) return;
  if (convertDateToStr(houseNow()) <= link.due_date) return link.affiliate_id;
  await forgetAffiliate();
}

export const forgetAffiliate = () => removeText(KEY_AFFILIATE_ID);
