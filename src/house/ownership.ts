import { confirm } from '../app/alert';
import { flashMessageShowError, flashMessageShowSuccess } from '../app/flash';
import { equalVal, isTextEmpty } from '../app/helpers/values';
import type { HouseRecord } from '../app/records';
import { done, once } from '../app/server/once';
import { type Params, RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { myToken } from '../app/session';
import { lowerCounter } from '../app/slices/notices';
import type { Dispatch } from '../app/store';
import { translate } from '../app/texts/translate';
import {
  setListReceivedTransferHouse,
  setListTransferHouse,
  setStateTransferHouse,
} from './slices/house';

// A house changes its owner in two steps: he offers it to somebody, who then accepts or refuses.

const ask = async (url: string, token_id = myToken()) =>
  (await RequestClient.post<HouseRecord[] | null>(url, { token_id })).data ?? [];

/** The houses that the user has offered to others, as the server has them now. */
export const askHousesOnOffer = () => ask(ApiUrlTable.urlGetListTransferHouse());

const load = async (url: string, token_id: string, show: (houses: HouseRecord[]) => void) => {
  try {
    show(await ask(url, token_id));
  } catch {
    // The houses known so far stay; the person has not asked for them.
  }
};

/** Houses that the user has offered to others. */
export const getListDataTransferHouse = (dispatch: Dispatch, token: string) =>
  load(ApiUrlTable.urlGetListTransferHouse(), token, (houses) =>
    dispatch(setListTransferHouse(houses)),
  );
/** Houses that others have offered to the user. */
export const getListReceivedTransferHouse = (dispatch: Dispatch, token: string) =>
  load(ApiUrlTable.urlGetListReceivedTransferHouse(), token, (houses) =>
    dispatch(setListReceivedTransferHouse(houses)),
  );

const ACCEPT_OWNERSHIP = 'acceptOwnership';
const REJECT_OWNERSHIP = 'rejectOwnership';
const CANCEL_OWNERSHIP = 'cancelOwnership';
const results = {
  [ACCEPT_OWNERSHIP]: 'house.accepted',
  [REJECT_OWNERSHIP]: 'house.rejected',
  [CANCEL_OWNERSHIP]: 'house.kept',
} as const;

/** An offer that has been answered, or taken back, is none any more. */
const isOver = (action: string, home_id: unknown) => async () => {
  const offers = await ask(
    action === CANCEL_OWNERSHIP
      ? ApiUrlTable.urlGetListTransferHouse()
      : ApiUrlTable.urlGetListReceivedTransferHouse(),
  );
  return !offers.some(({ id }) => equalVal(id, home_id));
};

/** Runs what the server is asked to do, and shows meanwhile that it is under way. */
export type Work = (act: () => Promise<void>) => Promise<void>;

type Action = keyof typeof results;

/** Which house it is about, and who is on the other side. */
function questionOf(action: Action, { name, user_name, u_receive_name }: HouseRecord) {
  const isMine = action === CANCEL_OWNERSHIP;
  const user = isMine ? u_receive_name : user_name;
  return user ? translate(isMine ? 'house.offeredTo' : 'house.offeredBy', { name, user }) : name;
}

/** Asks first; then tells the house screens that their lists are old. */
async function act(
  action: Action,
  house: HouseRecord,
  url: string,
  fields: Params,
  dispatch: Dispatch,
  work: Work = (send) => send(),
) {
  const isWanted = await confirm({
    title: translate('changerPermission'),
    message: questionOf(action, house),
    ok: translate(action),
    cancel: translate('askMeLater'),
  });
  if (!isWanted) return;
  await work(async () => {
    try {
      done(
        await once({
          name: [action, fields.home_id],
          send: () => RequestClient.post(url, fields),
          look: isOver(action, fields.home_id),
        }),
      );
      dispatch(setStateTransferHouse(true));
      if (action !== CANCEL_OWNERSHIP) dispatch(lowerCounter('homeReceivedTransfers'));
      flashMessageShowSuccess(translate(results[action]));
    } catch (error) {
      flashMessageShowError(error);
    }
  });
}

type Act = (house: HouseRecord, token_id: string, dispatch: Dispatch, work?: Work) => Promise<void>;

export const acceptOwnershipHouseAlert: Act = (house, token_id, ...rest) => {
  const fields = { token_id, home_id: house.id };
  return act(ACCEPT_OWNERSHIP, house, ApiUrlTable.urlAcceptOwnershipHouse(), fields, ...rest);
};

export const rejectOwnershipHouseAlert: Act = (house, token_id, ...rest) => {
  const fields = { token_id, home_id: house.id };
  return act(REJECT_OWNERSHIP, house, ApiUrlTable.urlRejectOwnershipHouse(), fields, ...rest);
};

export const cancelOwnershipHouseAlert: Act = (house, token_id, ...rest) => {
  const { id: home_id, u_receive_phone: phone, u_receive_email: email } = house;
  const receiver = { ...(!isTextEmpty(phone) && { phone }), ...(!isTextEmpty(email) && { email }) };
  const fields = { token_id, home_id, ...receiver };
  return act(CANCEL_OWNERSHIP, house, ApiUrlTable.urlCancelOwnershipHouse(), fields, ...rest);
};
