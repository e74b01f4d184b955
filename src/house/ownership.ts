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

export const ACCEPT_OWNERSHIP = 'acceptOwnership';
export const REJECT_OWNERSHIP = 'rejectOwnership';
export const CANCEL_OWNERSHIP = 'cancelOwnership';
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

/** Asks first; then tells the house screens that their lists are old. */
async function act(
  action: typeof ACCEPT_OWNERSHIP | typeof REJECT_OWNERSHIP | typeof CANCEL_OWNERSHIP,
  url: string,
  fields: Params,
  dispatch: Dispatch,
) {
  const isWanted = await confirm({
    title: translate('changerPermission'),
    ok: translate(action),
    cancel: translate('askMeLater'),
  });
  if (!isWanted) return;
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
}

type Act = (house: HouseRecord, token_id: string, dispatch: Dispatch) => Promise<void>;

export const acceptOwnershipHouseAlert: Act = ({ id: home_id }, token_id, dispatch) =>
  act(ACCEPT_OWNERSHIP, ApiUrlTable.urlAcceptOwnershipHouse(), { token_id, home_id }, dispatch);

export const rejectOwnershipHouseAlert: Act = ({ id: home_id }, token_id, dispatch) =>
  act(REJECT_OWNERSHIP, ApiUrlTable.urlRejectOwnershipHouse(), { token_id, home_id }, dispatch);

export const cancelOwnershipHouseAlert: Act = (house, token_id, dispatch) => {
  const { id: home_id, u_receive_phone: phone, u_receive_email: email } = house;
  const receiver = { ...(!isTextEmpty(phone) && { phone }), ...(!isTextEmpty(email) && { email }) };
  const fields = { token_id, home_id, ...receiver };
  return act(CANCEL_OWNERSHIP, ApiUrlTable.urlCancelOwnershipHouse(), fields, dispatch);
};
