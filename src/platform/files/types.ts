export interface DownloadOptions {
  /** Breaks the download off. */
  signal?: AbortSignal;
  /** `total` is 0 or less when the server does not tell it. */
  onProgress?: (received: number, total: number) => void;
}

/** Downloaded files in folders of the app's cache. The system may remove any of them when space runs out. */
export interface Files {
  /** The local address of a file, or null when it is not there. */
  find(folder: string, name: string): Promise<string | null>;
  /**
   * Downloads a file and gives its local address. Fails when the server answers with anything but 200 to 299,
   * or when the download breaks off; then nothing is left behind.
   */
  download(url: string, folder: string, name: string, options?: DownloadOptions): Promise<string>;
  /** The names of the files in a folder. */
  list(folder: string): Promise<string[]>;
  remove(folder: string, name: string): Promise<void>;
}
