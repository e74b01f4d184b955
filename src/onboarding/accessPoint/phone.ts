import { FunctionCustom } from '../../device/FunctionCustom';
import { isStartWithAllowConfig } from '../../device/helpers/setUp';
import { getDeviceListByRootID } from '../../device/lookup';
import { wifi } from '../../platform/wifi';

/** New devices open their access points to everybody. */
const NO_PASSWORD = '';
let joined: string | undefined;

/** Some doors always have a Wi-Fi of their own, by which the house opens them without the internet. */
const isOfDoor = (name: string) =>
  getDeviceListByRootID(name).some(({ root_type }) => FunctionCustom.isTypeDoorOnlyWifi(root_type));

/** Names of the access points that new devices have opened near the phone. Not every phone tells them. */
export const findAccessPoints = async (): Promise<string[]> =>
  wifi.canJoin
    ? (await wifi.scan()).filter((name) => isStartWithAllowConfig(name) && !isOfDoor(name))
    : [];

export async function joinAccessPoint(name: string) {
  joined = name;
  await wifi.join(name, NO_PASSWORD);
}

/** Back to the home network, unless the person has chosen where the phone is. */
export function leaveAccessPoint() {
  if (joined) wifi.leave(joined).catch(() => {});
  joined = undefined;
}
