export const en = {
  'camera.vizoError.devAlready': 'This camera has already been added.',
  'camera.vizoError.devOffline': 'The camera is offline. Check its power and network.',
  'camera.vizoError.devDeleteFail': 'The camera could not be removed. Try again.',
  'camera.vizoError.devEditFail': 'The camera’s settings could not be changed. Try again.',
  'camera.vizoError.devUuidFail': 'The camera’s id is not valid.',
  'camera.vizoError.devUsernameFail': 'The camera’s user name is wrong.',
  'camera.vizoError.devPasswordFail': 'The camera’s password is wrong.',
  'camera.vizoError.devPortFail': 'The camera’s port is wrong.',
  'camera.vizoError.devExtFail': 'The camera’s further data is not valid.',
  'camera.vizoError.devIpFail': 'The camera’s address is wrong.',
  'camera.vizoError.devNotExit': 'This camera does not exist.',
  'camera.vizoError.devNotUnique': 'More than one camera has this id.',
  'camera.vizoError.devMaxLimit': 'No more cameras can be added to this account.',
  'camera.vizoError.devSupportTokenOnlyOneAccountAdd':
    'This camera belongs to another account. Ask its owner to share it.',
  'camera.vizoError.missingDeviceToken': 'The camera did not identify itself. Set it up again.',
  'camera.vizoError.devPidFail': 'This type of camera is not known.',
  'camera.vizoError.notSupport': 'This camera is not supported.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}
