import type { OwnModules } from './types';

/** What the app told its native modules. */
export const written = {
  icon: 'Default',
  /** names of the devices that have an icon on the home screen */
  shortcuts: [] as string[],
  /** by store and key */
  preferences: {} as Record<string, string>,
  widgetToken: '',
  widgetList: null as { list: string; token: string } | null,
  appGroup: {} as Record<string, string>,
  /** notices to widget and car, in their order */
  notified: [] as string[],
};

/** Native modules that keep what they are told, where it can be looked at. */
export const ownModules = {
  hasWidgets: true,
  hasCar: true,
  isX86Device: async () => false,
  requestPermissionBluetooth: async () => {},
  openPanelWifi: async () => {},

  async changeIcon(name = 'Default') {
    written.icon = name;
  },
  getIcon: async () => written.icon,
  pinShortcut: async (_id, _kind, name, _category?) => void written.shortcuts.push(name),

  getPreference: async (store, key) => written.preferences[`${store}.${key}`] ?? null,
  setPreference(store, key, text) {
    written.preferences[`${store}.${key}`] = text;
  },
  setWidgetToken(token) {
    written.widgetToken = token;
  },
  getWidgetList: async () => written.widgetList,
  setWidgetList(token, list) {
    written.widgetList = { token, list };
  },

  async saveToAppGroup(key, value) {
    written.appGroup[key] = value;
  },
  reloadWidget: () => void written.notified.push('widget'),

  notifyCollectionsChanged: () => void written.notified.push('collections'),
  notifyDevicesChanged: () => void written.notified.push('devices'),
  notifyUserDataChanged: () => void written.notified.push('user'),

  checkLocalNetworkPermission: async (_address, _port) => true,
} satisfies OwnModules;
