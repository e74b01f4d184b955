export interface TcpConnection {
  /** Ignored while the connection is not open. */
  write(bytes: Uint8Array): void;
  /** Ends it at once; `close` is still reported. Ending twice does nothing. */
  destroy(): void;
}

export interface Tcp {
  /** `close` comes once at the end of every connection, also of one that never opened. */
  connect(
    to: { host: string; port: number },
    on: {
      open(): void;
      /** bytes as they arrive: messages may come in pieces or joined */
      data(bytes: Uint8Array): void;
      error(error: Error): void;
      close(): void;
    },
  ): TcpConnection;
}
