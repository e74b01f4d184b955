import { useCallback, useEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';
import { showAlert } from '../app/alert';
import { isAndroid, isIos } from '../app/helpers/phone';
import {
  openDetailApp,
  openSettingBleMyApp,
  requestLocationPermission,
  requestNearbyDevicePermission,
  requestNotifyPermission,
} from '../app/permissions';
import { type TextKey, translate } from '../app/texts/translate';
import { permissions } from '../platform/permissions';
import { push } from '../platform/push';

export const permissionKeys = ['notification', 'location', 'bluetooth'] as const;
export type PermissionKey = (typeof permissionKeys)[number];
type Marks = Record<PermissionKey, boolean>;

export const labels: Record<PermissionKey, TextKey> = {
  notification: 'notificationText',
  location: 'permission.location',
  bluetooth: 'permission.bluetooth',
};
const requests: Record<PermissionKey, TextKey> = {
  notification: 'permission.requestPermission',
  location: 'permission.requestLocation',
  bluetooth: 'permission.requestBluetooth',
};
const reasons: Record<PermissionKey, TextKey> = {
  notification: 'permission.notifyDescription',
  location: 'permission.locationDescription',
  bluetooth: 'permission.bluetoothDescription',
};

/** ms; the system's own question has to be gone first */
const QUESTION_GONE = 100;

/** The system asks no more: the person can only allow it in the settings. */
const openPermissionSettings = (key: PermissionKey) =>
  setTimeout(() => {
    showAlert({
      title: translate(requests[key]),
      message: translate(reasons[key]),
      buttons: [
        { text: translate('cancel'), style: 'cancel' },
        {
          text: translate('permission.openSetting'),
          onPress: isIos ? openSettingBleMyApp : openDetailApp,
        },
      ],
    });
  }, QUESTION_GONE);

const location = () => new Promise<boolean>(requestLocationPermission);

type MarkAsked = () => void;

/** Looks whether a permission is held, without a question where the system allows that. */
const look: Record<PermissionKey, (markAsked: MarkAsked) => Promise<boolean | undefined>> = {
  notification: () => (isIos ? push.requestPermission() : requestNotifyPermission(true)),
  async location(markAsked) {
    if (isIos) return location();
    const answers = await Promise.all([
      permissions.check('ACCESS_FINE_LOCATION'),
      permissions.check('ACCESS_COARSE_LOCATION'),
    ]);
    if (answers.includes('denied')) markAsked();
    return answers.every((answer) => answer === 'granted');
  },
  bluetooth: (markAsked) => requestNearbyDevicePermission(true, markAsked),
};

/** Asks for a permission. Android's own question about notifications leads to the settings by itself. */
const ask: Record<PermissionKey, () => Promise<boolean | undefined>> = {
  notification: () => (isIos ? push.requestPermission() : requestNotifyPermission(false)),
  location,
  bluetooth: () => requestNearbyDevicePermission(false),
};

const none: Marks = { notification: false, location: false, bluetooth: false };

/** The permissions that the app wants: which are held, and which the person has dealt with. */
export function useIntroPermissions() {
  const [granted, setGranted] = useState(none);
  const [asked, setAsked] = useState(none);
  const held = useRef(new Set<PermissionKey>());

  const handlePermissionPress = useCallback(async (key: PermissionKey, isSilent: boolean) => {
    if (held.current.has(key)) return;
    const markAsked = () => setAsked((marks) => ({ ...marks, [key]: true }));
    if (!isSilent) markAsked();
    const answer = await (isSilent ? look[key](markAsked) : ask[key]()).catch(() => false);
    if (answer) held.current.add(key);
    setGranted((marks) => ({ ...marks, [key]: held.current.has(key) }));
    if (!answer && !isSilent && !(isAndroid && key === 'notification')) openPermissionSettings(key);
  }, []);

  useEffect(() => {
    const lookAtAll = () => {
      for (const key of permissionKeys) handlePermissionPress(key, true);
    };
    lookAtAll();
    const returns = AppState.addEventListener('change', (state) => {
      if (state === 'active') lookAtAll();
    });
    return () => returns.remove();
  }, [handlePermissionPress]);

  return {
    granted,
    asked,
    press: (key: PermissionKey) => handlePermissionPress(key, false),
    /** On Android the person looks at each of them before he goes on. */
    canStart: isIos || permissionKeys.every((key) => granted[key] || asked[key]),
  };
}
