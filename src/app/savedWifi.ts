import { KEY_WIFI_LIST, KEY_WIFI_LIST_PLAIN } from './constants/storageKeys';
import { getLocalStorage, removeText, setLocalStorage } from './storage';
import { oneByOne } from './waiting';

/** A network whose password the person has typed once. */
export interface SavedWifi {
  wifiName: string;
  wifiPass: string;
}

const read = async (key: string) => {
  const list = await getLocalStorage<SavedWifi[]>(key);
  return Array.isArray(list) ? list : null;
};

/** Earlier versions kept the list unencrypted: it moves the first time that it is asked for. */
async function readAll(): Promise<SavedWifi[]> {
  const list = await read(KEY_WIFI_LIST);
  if (list) return list;
  const earlier = await read(KEY_WIFI_LIST_PLAIN);
  if (!earlier) return [];
  await setLocalStorage(KEY_WIFI_LIST, earlier);
  await removeText(KEY_WIFI_LIST_PLAIN);
  return earlier;
}

/** Each save writes the whole list. */
const inTurn = oneByOne();

/** The one saved last stands last. */
export const getSaveWifiList = () => inTurn(readAll);

/** Its password; "" for a network that is not known. */
export const getPasswordSaveWifi = async (name: string): Promise<string> =>
  (await getSaveWifiList()).find(({ wifiName }) => wifiName === name)?.wifiPass ?? '';

export const saveWifi = (name: string, password: string): Promise<void> =>
  inTurn(async () => {
    const others = (await readAll()).filter(({ wifiName }) => wifiName !== name);
    await setLocalStorage(KEY_WIFI_LIST, [...others, { wifiName: name, wifiPass: password }]);
  });

/** Devices cannot join such a network. Its band can only be guessed, from its name. */
export const isWifi5Ghz = (name: string) => name.toUpperCase().includes('5G');

/** Phones give another text when the app may not know the network. */
export const isWifiNameAvailable = (name: string | null | undefined): name is string =>
  !!name && !name.includes('unknown ssid');
