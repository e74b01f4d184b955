export interface MqttMessage {
  topic: string;
  bytes: Uint8Array;
}

export interface MqttOptions {
  /** WebSocket address of the broker */
  address: string;
  clientId: string;
  user: string;
  password: string;
  onMessage: (message: MqttMessage) => void;
  /** The connection has ended: on request, or it was lost. */
  onClose: (isRequested: boolean) => void;
}

export interface MqttConnection {
  isConnected(): boolean;
  subscribe(topics: string[]): void;
  unsubscribe(topics: string[]): void;
  publish(topic: string, payload: Uint8Array | string): void;
  /** Asks the broker for a sign of life, and ends a connection that has died without a word. */
  check(): void;
  disconnect(): void;
}

/** One connection to a broker. It never reconnects by itself: a lost one stays lost. */
export interface Mqtt {
  /** Loads what connections need. It takes a slow phone a while, best before anybody waits for anything. */
  load(): void;
  /** Gives the open connection, or fails when the broker refuses or stays silent. */
  connect(options: MqttOptions): Promise<MqttConnection>;
}
