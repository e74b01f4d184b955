export interface NetworkState {
  /** "wifi", "cellular", "none", "unknown" ... */
  type: string;
  isConnected: boolean | null;
  isInternetReachable: boolean | null;
  /** The fields are only present on Wi-Fi. */
  details: {
    ssid?: string | null;
    /** MAC address of the access point. */
    bssid?: string | null;
    /** IP address of the phone. */
    ipAddress?: string | null;
    [member: string]: unknown;
  } | null;
}

export interface Network {
  state(): Promise<NetworkState>;
  /** Reports the current state and every change. Returns a function that unsubscribes the listener. */
  onChange(listener: (state: NetworkState) => void): () => void;
}
