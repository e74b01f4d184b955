import type { Device } from '../../simulator/devices/device';
import { deviceOf, navigationRef, RootNavigator, routes, translate } from '../app';
import { wait } from '../engine/clock';
import { fields, has, press, routeNow } from '../phone/screen';
import type { Build, Use } from './device';
import type { AnyModel } from './switches';

/** ms until a page has opened */
const OPENING_TIME = 400;
/** ms; a device may need a minute to join */
const JOIN_TIME = 80_000;
const PASSWORD = 'home-wifi-31';

/** The Wi-Fi network of a device that is already in the house */
export const wifiOf =
  (model: AnyModel, page: string = routes.KEY_INFO_DEVICE): Build =>
  (world, house, room) => {
    const name = 'Device';
    const device: Device = world.addDevice(house, room, model, [name]);
    device.ssid = 'Home';

    /** Opens the form on the device's page. False if the app doesn't offer that now. */
    async function openForm() {
      if (routeNow() === routes.KEY_NAME_CHANGE_WIFI) return true;
      if (routeNow() !== page) {
        RootNavigator.popToHome();
        RootNavigator.navigate(page as never, { deviceId: deviceOf(name).id } as never);
        await wait(OPENING_TIME);
      }
      if (!press('wifi')) return false;
      await wait(OPENING_TIME);
      return routeNow() === routes.KEY_NAME_CHANGE_WIFI;
    }
    async function type(label: string, text: string) {
      fields()
        .find(([one]) => one === label)?.[1]
        .props.onChangeText(text);
      await wait(100);
    }
    const moveTo = (ssid: string, password = PASSWORD): Use => ({
      what: `moves it to the Wi-Fi “${ssid}” with the password “${password}”`,
      wish: () => ({ wifi: password === PASSWORD ? ssid : undefined }),
      async act() {
        if (!(await openForm())) return false;
        await type(translate('wifiName'), ssid);
        await type(translate('wifiPass'), password);
        return press(translate('next'));
      },
    });
    return {
      device,
      parts: {
        wifi: {
          record: name,
          real: () => String(device.ssid),
          shown: ({ ssid, ssidWifi }) => String(ssid ?? ssidWifi),
        },
      },
      uses: [moveTo('Garden'), moveTo('Cellar'), moveTo('Garden', 'short')],
      others: {},
      meaning: (frame) => (frame[device.frameKey] === 128 ? { wifi: String(frame.ssid) } : {}),
      complete: () => wait(JOIN_TIME),
      events: [
        {
          what: 'the user goes back',
          weight: 6,
          happen: () => void (has(translate('next')) && navigationRef.goBack()),
        },
      ],
      page,
      isSetting: true,
    };
  };
