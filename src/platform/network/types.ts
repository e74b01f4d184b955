export interface NetworkState {
  /** "wifi", "cellular", "none", "unknown" ... */
  type: string;
  isConnected: boolean | null;
  isInternetReachable: boolean | null;
  /** of a Wi-Fi: its name, the address of its access point, the phone's IP address */
  details: {
    ssid?: string | null;
    bssid?: string | null;
    ipAddress?: string | null;
    [member: string]: unknown;
  } | null;
}

export interface Network {
  state(): Promise<NetworkState>;
  /** Reports the state now and at every change. Gives the function that ends it. */
  onChange(listener: (state: NetworkState) => void): () => void;
}
