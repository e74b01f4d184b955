import { IS_MOTEL } from '../app/constants/houses';
import { FlagGlobal } from '../app/flags';
import { flashMessageShowError } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { HouseRecord } from '../app/records';
import { done, isNewIn, once } from '../app/server/once';
import { type Params, RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentHouse } from '../app/session';
import { setIsLoadApiMerger } from '../app/slices/setting';
import { appStore, inOneGo } from '../app/store';
import { nextPiece } from '../app/waiting';
import { filterListDeviceRoot } from '../device/helpers/pickers';
import { keepHouses } from '../device/houseCache';
import { fetchListRoom, showDevicesOf } from '../device/loading';
import { getAllDeviceByRoom } from '../device/lookup';
import { setRoom } from '../device/slices/room';
import { getListDeviceCarStorage, saveDeviceSuggestStorage } from './keptDevices';
import { enterHouse, handleHeaderData, loadHouses } from './loading';

const { dispatch } = appStore;

const addHouse = async (fields: Params & { name: string }) =>
  done(
    await once({
      name: ['house', fields.name],
      send: () => RequestClient.asUser(ApiUrlTable.urlAddHome(), fields),
      look: isNewIn(
        HousePresenter.getAllHouse(),
        () => loadHouses(),
        ({ name }) => name === fields.name,
      ),
    }),
  );

/** What can be done with houses. */
export class HousePresenter {
  static getCurrentSelectHouse = currentHouse;
  /** all houses of the user, the default one first */
  static getAllHouse = () => appStore.getState().house.allHouse;

  /** Loads houses, rooms and devices anew. */
  loadData() {
    dispatch(fetchListRoom('HousePresenter'));
  }

  isHouseSelected = ({ id }: Pick<HouseRecord, 'id'>) => equalVal(id, currentHouse()?.id);

  /** How many devices a person sees in it. */
  countDeviceOfHouse = (house: Pick<HouseRecord, 'rooms' | 'home_role'>): number =>
    (house.rooms ?? []).reduce(
      (sum, { devices }) => sum + filterListDeviceRoot(devices, undefined, house).length,
      0,
    );

  /** Shows another house: at once as it was when it was last loaded, then as the server knows it. */
  changeHouse(house: HouseRecord) {
    if (!this.isHouseSelected(house)) inOneGo(() => this.enter(house));
  }

  private enter(house: HouseRecord) {
    // The next round of questions then reaches the devices behind gateways too.
    FlagGlobal.firstOpenApp = false;

    enterHouse({ ...house });
    const rooms = showDevicesOf(house);
    // The devices of a house come when it is opened. Until then nobody knows whether there are any.
    if (getAllDeviceByRoom(rooms).length === 0) dispatch(setRoom(null));
    handleHeaderData(null, dispatch);
    keepHouses();
    saveDeviceSuggestStorage();
    getListDeviceCarStorage(house.id);

    // Right after a login the network has not reported yet, but there was one.
    if (FlagGlobal.netInfo?.isConnected ?? true) this.loadData();
    dispatch(setIsLoadApiMerger(true));
  }

  /** Adds a house, or changes the given one. `onDone` only runs when that has worked. */
  async addOrUpdateHouse(
    isOrdinary: boolean,
    name: string,
    address: string,
    house: HouseRecord | null | undefined,
    onDone: () => void,
    timezone: string,
  ) {
    const texts = { name, address, timezone };
    try {
      await (house
        ? RequestClient.asUser(ApiUrlTable.urlUpdateHome(), { home_id: house.id, ...texts })
        : addHouse({ ...texts, ...(!isOrdinary && { is_hostel: IS_MOTEL }) }));
      onDone();
      this.loadData();
    } catch (error) {
      flashMessageShowError(error);
    }
  }

  async deleteHouse(house: HouseRecord, onDone: () => void) {
    try {
      await RequestClient.asUser(ApiUrlTable.urlDeleteHome(), {
        home_id: house.id,
      });
      onDone();
      this.leaveHouse(house);
    } catch (error) {
      flashMessageShowError(error);
    }
  }

  /** The house is no longer the user's: if he is in it, he goes to the first of the others. */
  leaveHouse(house: HouseRecord) {
    if (!this.isHouseSelected(house)) return this.loadData();
    const next = HousePresenter.getAllHouse()?.find(({ id }) => !equalVal(id, house.id));
    if (next) return this.changeHouse(next);
    enterHouse(null);
    this.loadData();
  }
}

/** A person has chosen a house. What he has chosen it in closes first. */
export async function switchHouse(house: HouseRecord) {
  await nextPiece();
  new HousePresenter().changeHouse(house);
}
