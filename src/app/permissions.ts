import { openSettings } from '../platform/openSettings';
import type { SettingsPage } from '../platform/openSettings/types';
import { permissions } from '../platform/permissions';
import type { Answer, Permission, Rationale } from '../platform/permissions/types';
import { phoneInfo } from '../platform/phoneInfo';
import { DialogCustom, showAlert } from './alert';
import { isAndroid, isIos } from './helpers/phone';
import { nearbyAnswered } from './lifecycle';
import { translate } from './texts/translate';

const ANDROID_12 = 31;
const ANDROID_13 = 33;

const ignore = () => {};
const isGranted = (answer: Answer | undefined) => answer === 'granted';

const ask = async (permission: Permission, rationale?: Rationale): Promise<Answer | undefined> =>
  (await permissions.request([permission], rationale))[0];

/** Wi-Fi names, Bluetooth and the weather need the exact position; a coarse one does not do. */
export function requestLocationPermission(onAnswer: (granted: boolean) => void) {
  permissions
    .request(isIos ? ['iosLocation'] : ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION'])
    .then(
      (answers) => answers.every(isGranted),
      () => false,
    )
    .then(onAnswer);
}

/**
 * Whether the app may find devices nearby. On Android it only looks, and gives no answer when it is to ask:
 * the Bluetooth layer asks there by itself.
 */
export async function requestNearbyDevicePermission(
  checkOnly: boolean,
  onAllDenied?: () => void,
): Promise<boolean | undefined> {
  if (!checkOnly && !isIos) return;
  const needed: Permission[] = isIos
    ? ['iosBluetooth']
    : phoneInfo.apiLevel >= ANDROID_12
      ? ['BLUETOOTH_SCAN']
      : [];
  try {
    const answers = checkOnly
      ? await Promise.all(needed.map(permissions.check))
      : await permissions.request(needed);
    const granted = answers.every(isGranted);
    if (answers.length > 0 && answers.every((answer) => answer === 'denied')) onAllDenied?.();
    if (!checkOnly) await nearbyAnswered(granted);
    return granted;
  } catch {
    return false;
  }
}

/** Android's permission to notify; iOS is asked by the push service. */
export async function requestNotifyPermission(checkOnly: boolean): Promise<boolean> {
  if (!isAndroid) return false;
  if (phoneInfo.apiLevel < ANDROID_13) return true;
  if (isGranted(await permissions.check('POST_NOTIFICATIONS'))) return true;
  if (checkOnly) return false;
  const answer = await ask('POST_NOTIFICATIONS');
  if (answer === 'blocked')
    showAlert({
      title: translate('permission.requestPermission'),
      message: translate('permission.notifyDescription'),
      buttons: [
        { text: translate('cancel'), style: 'cancel' },
        { text: translate('permission.openSetting'), onPress: openDetailApp },
      ],
    });
  return isGranted(answer);
}

async function askToListen(iosKind: Permission, onGranted: (granted?: true) => void) {
  const title = translate('permission.microphone');
  const message = translate('youCanGrantedPermissionMic');
  try {
    if (isIos) {
      if (isGranted(await ask(iosKind))) onGranted();
      else
        DialogCustom.dialogFunctionOk(
          title,
          message,
          openSettingBleMyApp,
          translate('permission.openSetting'),
        );
      return;
    }
    const answer = await ask('RECORD_AUDIO', {
      title,
      message,
      buttonNeutral: translate('askMeLater'),
      buttonNegative: translate('cancel'),
      buttonPositive: translate('ok'),
    });
    if (isGranted(answer)) onGranted(true);
    else DialogCustom.SimpleDialog(title, message);
  } catch {
    // A phone that cannot ask has no microphone to offer.
  }
}

export const requestMicPermission = (onGranted: (granted?: true) => void) =>
  askToListen('iosMicrophone', onGranted);

export const requestRecognitionPermission = (onGranted: (granted?: true) => void) =>
  askToListen('iosSpeech', onGranted);

const later = {
  buttonNeutral: 'Ask Me Later',
  buttonNegative: 'Cancel',
  buttonPositive: 'OK',
};

export async function requestCameraPermission(onAnswer: (granted: boolean) => void) {
  const answer = await ask(isIos ? 'iosCamera' : 'CAMERA', {
    title: 'Sovelan App CAMERA Permission',
    message: 'This app needs access to your camera to take photos.',
    ...later,
  }).catch(() => undefined);
  onAnswer(isGranted(answer));
}

/** For pictures saved from a camera. Newer phones let every app save pictures and answer by themselves. */
export async function requestStoragePermission() {
  if (!isAndroid) return;
  const title = 'We need memory access, to save images taken from the camera';
  await ask('WRITE_EXTERNAL_STORAGE', { title, message: `${title}.`, ...later }).catch(ignore);
}

// iOS has no links to single pages but these.
const IOS_WIFI = 'App-Prefs:root=WIFI';
const openPage = (name: SettingsPage) =>
  void (isIos ? openSettings.link(IOS_WIFI) : openSettings.page(name)).catch(ignore);

export const openDetailApp = () => openPage('app');
export const openLocationSetting = () => openPage('location');
export const openWifiSetting = () => openPage('wifi');
export const openSettingBleIos = () =>
  void openSettings.link('App-Prefs:root=Bluetooth').catch(ignore);
export const openBluetoothSetting = () => (isIos ? openSettingBleIos() : openPage('bluetooth'));
/** The app's own page on iOS; Android's is `openDetailApp`. */
export const openSettingBleMyApp = () => {
  if (isIos) openSettings.link('app-settings:').catch(ignore);
};
