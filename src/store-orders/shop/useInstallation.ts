import { useEffect, useRef, useState } from 'react';
import { DialogCustom } from '../../app/alert';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import { currentUser } from '../../app/session';
import { useAppDispatch, useAppSelector } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import type { ShopCartGroup } from '../../store/prices';
import type { StoreAddressInfo } from '../../store/records';
import {
  addNoteToList,
  setAgencyShopSelect,
  setStatusCheckRequireSetup,
} from '../../store/slices/orders';
import { getEstimateSetupDeviceCost, type SetupEstimate } from '../checkout/requests';

/** ms without another step of a quantity */
const SETTLED = 300;

/** Why nobody can say what an installation costs there. */
function faultOf(address: StoreAddressInfo | null): TextKey | undefined {
  if (!address) return 'checkout.noAddress';
  if (!address.province_id) return 'install.noProvince';
  if (!address.district_id) return 'install.noDistrict';
}

/** The wish to have a shop's goods installed, and what that costs. Whoever installs them serves the order too. */
export function useInstallation({ agency: { id }, carts }: ShopCartGroup) {
  const dispatch = useAppDispatch();
  const isWanted = useAppSelector(({ store }) => store.listNote[id]?.setup ?? false);
  const userInfo = useAppSelector(({ store }) => store.userInfo);
  const saved = useAppSelector(({ store }) => store.statusCheckRequireSetup);
  const [estimate, setEstimate] = useState<SetupEstimate>();
  const [isEstimating, setEstimating] = useState(false);
  const newest = useRef(0);
  /** who comes has been asked, and not been answered yet */
  const isOpen = useRef(false);

  const want = (setup: boolean) => dispatch(addNoteToList({ id, setup }));

  /** `isKnown`: who comes is known; only the price may have changed. */
  const handleGetCostSetup = async (address = userInfo, isKnown = false) => {
    const fault = faultOf(address);
    if (!address || fault) {
      want(false);
      if (fault) flashMessageShowWarning(translate(fault));
      return;
    }
    if (!isKnown) isOpen.current = true;
    // The answer to the question before is dropped: this one has to say it then.
    const isSettled = !isOpen.current;
    newest.current += 1;
    const question = newest.current;
    const user = currentUser();
    const isCurrent = () => question === newest.current && currentUser()?.id === user?.id;
    setEstimating(true);
    try {
      const { data } = await getEstimateSetupDeviceCost(user?.id ?? '', address, carts);
      if (!data || !isCurrent()) return;
      setEstimate(data);
      if (!data.agency) {
        want(false);
        DialogCustom.SimpleDialog(translate('install.nobody'), '');
      } else if (!isSettled) dispatch(setAgencyShopSelect(data.agency));
    } catch (error) {
      if (!isCurrent()) return;
      setEstimate(undefined);
      if (isSettled) return;
      want(false);
      flashMessageShowError(error);
    } finally {
      if (isCurrent()) {
        isOpen.current = false;
        setEstimating(false);
      }
    }
  };

  const onClickRequireSetup = (isOn: boolean) => {
    want(isOn);
    if (isOn) void handleGetCostSetup();
  };

  // Somebody else may install things at a new address.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each new address
  useEffect(() => {
    if (saved.status !== 1) return;
    dispatch(setStatusCheckRequireSetup({ status: 0, address: null }));
    if (isWanted) void handleGetCostSetup(saved.address);
  }, [saved]);

  const goods = carts.map(({ codeSelect, num }) => `${codeSelect.code} ${num}`).join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: for other goods, and when the cart is opened again
  useEffect(() => {
    if (!isWanted) return;
    const timer = setTimeout(() => void handleGetCostSetup(userInfo, true), SETTLED);
    return () => clearTimeout(timer);
  }, [goods]);

  return { isWanted, isEstimating, price: estimate?.price_range, onClickRequireSetup };
}
