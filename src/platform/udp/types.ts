export interface UdpAddress {
  address: string;
  port: number;
}

export interface UdpSocket {
  send(bytes: Uint8Array, to: UdpAddress): void;
  /** Ends it; closing twice does nothing. */
  close(): void;
}

export interface Udp {
  /** Takes the IPv4 datagrams that arrive at a port of the phone. After `error` nothing more comes. */
  bind(
    port: number,
    on: {
      ready?(): void;
      datagram(bytes: Uint8Array, from: UdpAddress): void;
      error?(error: Error): void;
    },
  ): UdpSocket;
}
