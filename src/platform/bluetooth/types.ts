/** A Bluetooth LE device in range, as it advertises itself. */
export interface Peripheral {
  /** its address on Android, an id of the phone's own on iOS */
  id: string;
  name?: string;
  rssi?: number;
  advertising: {
    localName?: string;
    isConnectable?: boolean;
    /** begins with the two bytes of the company's number */
    manufacturerData?: { bytes: number[] };
    /** by the short number of the service: "1827" */
    serviceData?: Record<string, { bytes: number[] } | undefined>;
  };
}

export interface BluetoothEvents {
  /** A scan reports a peripheral again and again, and its name only after a while. */
  found: Peripheral;
  connected: { id: string };
  disconnected: { id: string };
  /** A value that a peripheral notifies: at most as many bytes as its MTU allows. */
  value: { id: string; service: string; characteristic: string; bytes: Uint8Array };
  /** whether the phone's Bluetooth is on */
  state: boolean;
}

/** The phone as a Bluetooth LE central. A step that fails rejects with the phone's own words. */
export interface Bluetooth {
  /** Prepares the radio and reports its state. iOS asks the person when it is first called. */
  start(): Promise<void>;
  /** Reports all peripherals around. A new scan takes the place of one that runs. */
  scan(seconds: number): Promise<void>;
  stopScan(): Promise<void>;
  /** Fails after half a minute when the peripheral is away. */
  connect(id: string): Promise<void>;
  disconnect(id: string): Promise<void>;
  /** Has to come before notifications and writes. */
  retrieveServices(id: string): Promise<void>;
  startNotification(id: string, service: string, characteristic: string): Promise<void>;
  /** One write with response, whatever its length. */
  write(id: string, service: string, characteristic: string, bytes: Uint8Array): Promise<void>;
  /**
   * One write that the peripheral does not confirm: it is over when the phone has taken it. Writes go out in their
   * order, so that the next one can be given before this one is over.
   */
  writeWithoutResponse(
    id: string,
    service: string,
    characteristic: string,
    bytes: Uint8Array,
  ): Promise<void>;
  /** Asks for longer notifications; iOS settles that by itself. */
  requestMTU(id: string, size: number): Promise<void>;
  isConnected(id: string): Promise<boolean>;
  on<E extends keyof BluetoothEvents>(
    event: E,
    listener: (event: BluetoothEvents[E]) => void,
  ): () => void;
}
