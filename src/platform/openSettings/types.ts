export interface OpenSettings {
  /** Opens one of Android's pages: the app's own, location, or Wi-Fi. */
  page(name: 'app' | 'location' | 'wifi'): Promise<void>;
  /** iOS reaches its pages by links. */
  link(address: string): Promise<void>;
}
