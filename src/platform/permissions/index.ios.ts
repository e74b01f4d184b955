import { Camera } from 'expo-camera';
import * as Location from 'expo-location';
import BleManager from 'react-native-ble-manager';
import type { Answer, Permission, Permissions } from './types';

interface Response {
  granted: boolean;
  canAskAgain: boolean;
}
const answerOf = ({ granted, canAskAgain }: Response): Answer =>
  granted ? 'granted' : canAskAgain ? 'denied' : 'blocked';

// iOS asks for Bluetooth by itself when it is first used; afterwards only the adapter knows the answer.
const bluetooth = async (): Promise<Answer> =>
  (await BleManager.checkState()) === 'unauthorized' ? 'blocked' : 'granted';

interface Ways {
  check(): Promise<Answer>;
  request(): Promise<Answer>;
}
const ways: Partial<Record<Permission, Ways>> = {
  iosLocation: {
    check: async () => answerOf(await Location.getForegroundPermissionsAsync()),
    request: async () => answerOf(await Location.requestForegroundPermissionsAsync()),
  },
  iosBluetooth: {
    check: bluetooth,
    async request() {
      await BleManager.start({ showAlert: false });
      return bluetooth();
    },
  },
  iosMicrophone: {
    check: async () => answerOf(await Camera.getMicrophonePermissionsAsync()),
    request: async () => answerOf(await Camera.requestMicrophonePermissionsAsync()),
  },
  iosCamera: {
    check: async () => answerOf(await Camera.getCameraPermissionsAsync()),
    request: async () => answerOf(await Camera.requestCameraPermissionsAsync()),
  },
};

export const permissions = {
  check: async (permission) => ways[permission]?.check() ?? 'unavailable',
  request: (list) =>
    Promise.all(list.map(async (permission) => ways[permission]?.request() ?? 'unavailable')),
} satisfies Permissions;
