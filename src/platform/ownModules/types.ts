/**
 * The app's own native modules: launcher icon, home-screen widgets, car, and a few questions that no
 * library answers. A build without one of them goes on without it.
 */
export interface OwnModules {
  /** Android: this build brings a widget of automations for the home screen. */
  hasWidgets: boolean;
  /** This build shows devices and scenes in the car. */
  hasCar: boolean;
  /** The native part of the cameras does not run on such a processor. */
  isX86Device(): Promise<boolean>;
  /** Android: asks for the nearby-devices permission; rejects when it is refused. */
  requestPermissionBluetooth(): Promise<void>;
  /** Android: opens the panel in which a Wi-Fi is chosen, above the app. */
  openPanelWifi(): Promise<void>;

  /** Changes the launcher icon; without a name the first icon returns. Rejects when it cannot. */
  changeIcon(name?: string): Promise<void>;
  /** name of the launcher icon in use */
  getIcon(): Promise<string>;
  /**
   * Android: asks the launcher for an icon that opens a device; remotes are told by their category. Rejects
   * when it takes none.
   */
  pinShortcut(id: string, kind: string, name: string, category?: number): Promise<void>;

  // The stores of the widgets lie open: what is secret has to be sealed before.

  /** Android: the shared preferences of this name, which the widgets read too */
  getPreference(store: string, key: string): Promise<string | null>;
  setPreference(store: string, key: string, text: string): void;
  /** Android widget of automations: the account it acts for */
  setWidgetToken(token: string): void;
  /** The automations that the widget shows, as JSON text, with the account that chose them. */
  getWidgetList(): Promise<{ list: string; token: string } | null>;
  setWidgetList(token: string, list: string): void;

  /** iOS widget: writes into the store that it shares with the app */
  saveToAppGroup(key: string, value: string): Promise<void>;
  reloadWidget(): void;

  /** Tells the car that its part of the synchronous store has changed. */
  notifyCollectionsChanged(): void;
  notifyDevicesChanged(): void;
  notifyUserDataChanged(): void;

  /** iOS: whether the app may reach the address in the local network */
  checkLocalNetworkPermission(address: string, port: number): Promise<boolean>;
}
