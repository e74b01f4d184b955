import { requireOptionalNativeModule } from 'expo';
import { supportedCpuArchitectures } from 'expo-device';
import { startActivityAsync } from 'expo-intent-launcher';
import { permissions } from '../permissions';
import { phoneInfo } from '../phoneInfo';
import type { OwnModules } from './types';

const [common, icon, shortcuts, preferences, widget, appGroup, widgets, car, localNetwork] = [
  'CommonSovelanAndroidModules',
  // Both in modules/launcher. The others are the maker's own.
  ...['ChangeIcon', 'ShortcutModule'],
  ...['SharedPreferencesModule', 'RNCollectionWidgetSupport', 'RNStorageModule', 'WidgetManager'],
  ...['CarDataChangeModule', 'LocalNetworkModule'],
  // biome-ignore lint/suspicious/noExplicitAny: types.ts tells what they do
].map((name) => requireOptionalNativeModule<any>(name));

/** Android 12 and later ask for these; before, nobody has to be asked. */
async function askForNearbyDevices() {
  if (phoneInfo.apiLevel < 31) return;
  const answers = await permissions.request(['BLUETOOTH_SCAN', 'BLUETOOTH_CONNECT']);
  if (answers.some((answer) => answer !== 'granted'))
    throw new Error('The nearby-devices permission was refused');
}

export const ownModules = {
  hasWidgets: !!widget,
  hasCar: !!car,
  isX86Device: async () =>
    common?.isX86Device() ?? supportedCpuArchitectures?.[0]?.startsWith('x86') ?? false,
  requestPermissionBluetooth: async () =>
    common?.requestPermissionBluetooth
      ? common.requestPermissionBluetooth()
      : askForNearbyDevices(),
  openPanelWifi: async () =>
    common?.openPanelWifi
      ? common.openPanelWifi()
      : void (await startActivityAsync('android.settings.panel.action.WIFI')),

  async changeIcon(name) {
    if (!icon) throw new Error('This build has one icon');
    await icon.changeIcon(name ?? null);
  },
  getIcon: async () => icon?.getIcon() ?? 'Default',
  async pinShortcut(id, kind, name, category) {
    if (!shortcuts) throw new Error('This build makes no shortcuts');
    if (category === undefined) await shortcuts.addICon(String(id), kind, name);
    else await shortcuts.addIConIR(String(id), kind, name, category);
  },

  getPreference: async (store, key) => preferences?.get(store, key) ?? null,
  setPreference: (store, key, text) => void preferences?.set(store, key, text),
  setWidgetToken: (token) => void widget?.setToken(token),
  getWidgetList: async () => widget?.getList() ?? null,
  setWidgetList: (token, list) => void widget?.setList(token, list),

  saveToAppGroup: async (key, value) => void (await appGroup?.saveToAppGroup(key, value)),
  reloadWidget: () => void widgets?.reloadAllTime(),

  notifyCollectionsChanged: () => void car?.notifyCollectionsChanged(),
  notifyDevicesChanged: () => void car?.notifyDevicesChanged(),
  notifyUserDataChanged: () => void car?.notifyUserDataChanged(),

  // Without the module nobody knows; a wrong "no" would keep people from setting up their gateway.
  checkLocalNetworkPermission: async (address, port) =>
    localNetwork?.checkLocalNetworkPermission(address, port) ?? true,
} satisfies OwnModules;
