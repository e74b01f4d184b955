export const en = {
  'camera.noCloudAccount': 'This person has no account for cameras yet, and none could be made.',
  'camera.vizoError.devAlready': 'This camera has already been added.',
  'camera.vizoError.devOffline': 'The camera is offline. Please check its power and its network.',
  'camera.vizoError.devDeleteFail': 'The camera could not be deleted. Please try again.',
  'camera.vizoError.devEditFail':
    'The settings of the camera could not be changed. Please try again.',
  'camera.vizoError.devUuidFail': 'The ID of the camera is not valid.',
  'camera.vizoError.devUsernameFail': 'The user name of the camera is wrong.',
  'camera.vizoError.devPasswordFail': 'The password of the camera is wrong.',
  'camera.vizoError.devPortFail': 'The port of the camera is wrong.',
  'camera.vizoError.devExtFail': 'The camera could not be added. Please try again.',
  'camera.vizoError.devIpFail': 'The IP address of the camera is wrong.',
  'camera.vizoError.devNotExit': 'This camera does not exist.',
  'camera.vizoError.devNotUnique': 'More than one camera has this ID.',
  'camera.vizoError.devMaxLimit': 'This account has as many cameras as it can hold.',
  'camera.vizoError.devSupportTokenOnlyOneAccountAdd':
    'This camera belongs to another account. Please ask its owner to share it.',
  'camera.vizoError.missingDeviceToken':
    'The camera did not identify itself. Please set it up again.',
  'camera.vizoError.devPidFail': 'The app does not know this type of camera.',
  'camera.vizoError.notSupport': 'The app does not support this camera yet.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}
