export interface PushMessage {
  title?: string;
  body?: string;
  imageUrl?: string;
  data: Record<string, string>;
  /** the topic it was sent to */
  from?: string;
}

export interface Push {
  /** Asks whether the app may notify at all. */
  requestPermission(): Promise<boolean>;
  /** the address under which the sender reaches this phone */
  getToken(): Promise<string>;
  /** Makes the token worthless; nothing more arrives until a new one is fetched. */
  deleteToken(): Promise<void>;
  subscribe(topic: string): Promise<void>;
  unsubscribe(topic: string): Promise<void>;
  /** Messages that arrive while the app is open. Gives the function that ends it. */
  onMessage(listener: (message: PushMessage) => void): () => void;
  /** Messages that were tapped in the phone's notice list; `isLaunch` when that started the app. */
  onOpened(listener: (message: PushMessage, isLaunch: boolean) => void): () => void;
}
