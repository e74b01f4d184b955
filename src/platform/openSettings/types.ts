export type SettingsPage = 'app' | 'location' | 'wifi' | 'bluetooth';

export interface OpenSettings {
  /** Opens one of Android's pages: the app's own, location, Wi-Fi, or Bluetooth. */
  page(name: SettingsPage): Promise<void>;
  /** iOS reaches its pages by links. */
  link(address: string): Promise<void>;
}
