import { IS_MOTEL } from '../../app/constants/houses';
import { DEVICE_SUGGESTION } from '../../app/constants/notices';
import { KEY_DATA_DEVICE_SUGGESTION } from '../../app/constants/storageKeys';
import { convertDateToStr } from '../../app/helpers/dates';
import { equalVal } from '../../app/helpers/values';
import type { Id } from '../../app/records';
import { currentHouse } from '../../app/session';
import { setBannerNotify } from '../../app/slices/notices';
import type { BannerItem } from '../../app/slices/setting';
import { getLocalStorage, setLocalStorage } from '../../app/storage';
import { appStore, type Thunk } from '../../app/store';
import { houseNow } from '../../app/time';
import { oneByOne, pause } from '../../app/waiting';
import { getDeviceListByRootID } from '../../device/lookup';
import { type HomeDeviceSuggestion, suggestDevice } from '../../device/requests';
import type { SuggestionNotice } from './notice';

// Once a day the server proposes timers for a house. The home screen shows one of them at a time, in turn.

interface DayOfHouse {
  /** "YYYY-MM-DD", by the phone's clock */
  date: string;
  suggestions: HomeDeviceSuggestion[];
  /** the next one to show */
  currentIndex?: number;
}
type DeviceSuggestionCache = Record<string, DayOfHouse>;

/** One reader and writer of the stored record at a time. */
const inTurn = oneByOne();

const read = async () =>
  (await getLocalStorage<DeviceSuggestionCache>(KEY_DATA_DEVICE_SUGGESTION)) ?? {};
const write = (cache: DeviceSuggestionCache) => setLocalStorage(KEY_DATA_DEVICE_SUGGESTION, cache);

/** The next suggestion of the day for a house, or null when it has none. */
export const getTodaySuggestion = (houseId: Id): Promise<HomeDeviceSuggestion | null> =>
  inTurn(async () => {
    const today = convertDateToStr(houseNow());
    let cache = await read();
    let day = cache[houseId];
    if (day?.date !== today) {
      const suggestions = (await suggestDevice(houseId)) ?? [];
      day = { date: today, suggestions, currentIndex: 0 };
      const ofToday = Object.entries(cache).filter(([, { date }]) => date === today);
      cache = { ...Object.fromEntries(ofToday), [houseId]: day };
      await write(cache);
    }
    const { suggestions, currentIndex = 0 } = day;
    const index = currentIndex < suggestions.length ? currentIndex : 0;
    const suggestion = suggestions[index];
    if (!suggestion) return null;
    await write({ ...cache, [houseId]: { ...day, currentIndex: index + 1 } });
    return suggestion;
  });

const isSuggestion = ({ type }: BannerItem) => equalVal(type, DEVICE_SUGGESTION);

/** Where the list goes on when the suggestion at `removed` is gone. */
function nextIndex(current: number, removed: number, left: number): number {
  if (left === 0) return 0;
  if (removed < current) return current - 1;
  return current < left ? current : 0;
}

/** The user has closed a suggestion or made a timer of it: it does not come back. */
export const removeSuggestionFromCache =
  (id: Id, houseId: Id): Thunk<Promise<void>> =>
  (dispatch, getState) =>
    inTurn(async () => {
      const cache = await read();
      const day = cache[houseId];
      const at = day?.suggestions.findIndex((suggestion) => suggestion.id === id) ?? -1;
      if (!day || at < 0) return;
      const suggestions = day.suggestions.filter((_, index) => index !== at);
      const currentIndex = nextIndex(day.currentIndex ?? 0, at, suggestions.length);
      await write({ ...cache, [houseId]: { ...day, suggestions, currentIndex } });
      const isGone = (item: BannerItem) => isSuggestion(item) && equalVal(item.id, id);
      dispatch(setBannerNotify(getState().setting.bannerNotify.filter((item) => !isGone(item))));
    }).catch(() => {
      // It stays on the home screen and can be closed again.
    });

/** ms in which the notices of the server arrive */
const NOTICES_COME = 1000;

/** the house for which one was looked for last */
let suggestedFor: Id | undefined;

/** Puts one of the day's suggestions on the home screen, once its house and the devices in it are there. */
export async function suggestForHouse() {
  const house = currentHouse();
  if (!house || equalVal(house.id, suggestedFor)) return;
  suggestedFor = house.id;
  if (equalVal(house.is_hostel, IS_MOTEL)) return;
  const { dispatch, getState } = appStore;
  if (getState().setting.bannerNotify.some(isSuggestion)) return;
  const suggestion = await getTodaySuggestion(house.id);
  if (!suggestion) return;
  await pause(NOTICES_COME);
  const deviceInfo = getDeviceListByRootID(suggestion.root_id).filter(({ index_in_root }) =>
    equalVal(index_in_root, suggestion.index_root),
  );
  if (deviceInfo.length === 0 || !equalVal(currentHouse()?.id, house.id)) return;
  const notice: SuggestionNotice = {
    keyTranslate: 'suggestDevice',
    ...suggestion,
    type: DEVICE_SUGGESTION,
    value: 1,
    deviceInfo,
    houseId: house.id,
  };
  const others = getState().setting.bannerNotify.filter((item) => !isSuggestion(item));
  dispatch(setBannerNotify([...others, notice]));
}

/** What was suggested for the house before means nothing in this one. */
export function forgetSuggestion(houseId?: Id) {
  suggestedFor = undefined;
  const { dispatch, getState } = appStore;
  const { bannerNotify } = getState().setting;
  const rest = bannerNotify.filter(
    (item) => !isSuggestion(item) || equalVal(item.houseId, houseId),
  );
  if (rest.length < bannerNotify.length) dispatch(setBannerNotify(rest));
}
