declare module 'react-native-zeroconf' {
  export interface Service {
    name: string;
    fullName?: string;
    addresses?: string[];
  }
  export default class Zeroconf {
    scan(type: string, protocol: string, domain: string): void;
    stop(): void;
    on(event: 'resolved', listener: (service: Service) => void): void;
    on(event: 'error', listener: (error: Error) => void): void;
    removeDeviceListeners(): void;
  }
}
