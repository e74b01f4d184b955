import { TurboModuleRegistry } from 'react-native';
import type { Push, PushMessage } from './types';

const listeners: Record<string, (event: unknown) => void> = {};
const asked: string[] = [];
jest.mock('expo-notifications', () => ({
  getDevicePushTokenAsync: async () => void asked.push('apple'),
  getLastNotificationResponse: () => null,
  addNotificationReceivedListener: (listener: () => void) => {
    listeners.received = listener;
  },
  addNotificationResponseReceivedListener: (listener: () => void) => {
    listeners.tapped = listener;
  },
}));
const { push }: { push: Push } = jest.requireActual('.');

const notice = (trigger: unknown, content = {}) => ({
  request: { identifier: '1', trigger, content: { title: null, body: null, ...content } },
});

test('a message tells the same however the phone delivers it', () => {
  const heard: PushMessage[] = [];
  push.onMessage((message) => heard.push(message));
  push.onOpened((message) => heard.push(message));
  const data = { notifyType: 'DEVICE', home_id: '7' };
  const from = '/topics/user-15';

  const remoteMessage = { data, from, notification: { imageUrl: 'https://a.example/1.png' } };
  listeners.received?.(notice({ type: 'push', remoteMessage }, { title: 'Door', body: 'Open' }));
  // Tapped after Android had shown it by itself.
  listeners.tapped?.({ notification: notice({ type: 'push' }, { data: { ...data, from } }) });
  // iOS
  listeners.tapped?.({ notification: notice({ type: 'push', payload: { ...data, home_id: 7 } }) });
  // The app's own notices are none.
  listeners.tapped?.({ notification: notice(null, { data }) });

  expect(heard).toHaveLength(3);
  for (const message of heard) expect(message.data).toMatchObject(data);
  expect(heard.map((message) => message.from)).toEqual([from, from, undefined]);
  expect(heard[0]).toMatchObject({ title: 'Door', imageUrl: 'https://a.example/1.png' });
});

test('an iPhone has the token and the topics of the service that the sender uses', async () => {
  const said: string[] = [];
  jest.doMock('@react-native-firebase/messaging', () => ({
    getMessaging: () => 'service',
    getToken: async (service: string) => {
      said.push(`token of ${service}`);
      return 'token-1';
    },
    subscribeToTopic: async (_: string, topic: string) => void said.push(`+${topic}`),
    unsubscribeFromTopic: async (_: string, topic: string) => void said.push(`-${topic}`),
  }));
  jest.spyOn(TurboModuleRegistry, 'get').mockReturnValue({});
  const { push: onIphone }: { push: Push } = jest.requireActual('./index.ios');
  expect(await onIphone.getToken()).toBe('token-1');
  await onIphone.subscribe('user-15');
  await onIphone.unsubscribe('user-15');
  // Apple's token comes first: the other one is made of it.
  expect(said).toEqual(['token of service', '+user-15', '-user-15']);
  expect(asked).toEqual(['apple']);
});
