export interface Notice {
  title: string;
  body: string;
  /** small line beside the app's name */
  subtitle?: string;
  /** given back when it is tapped */
  data: Record<string, unknown>;
}

export interface Channel {
  id: string;
  name: string;
  description: string;
}

/** Notices that the app itself puts into the phone's notice list. */
export interface Notices {
  /**
   * Makes the one channel they all go through, and reports each tapped notice by its data, also the one that
   * launched the app.
   */
  start(channel: Channel, onTap: (data: Record<string, unknown>) => void): Promise<void>;
  post(notice: Notice): Promise<void>;
  /** number on the app's icon; 0 takes it away */
  setBadge(count: number): void;
}
