import { DialogCustom } from '../../app/alert';
import { isIos } from '../../app/helpers/phone';
import { translate } from '../../app/texts/translate';
import { permissions } from '../../platform/permissions';
import { phoneInfo } from '../../platform/phoneInfo';

/** since which the phone asks for videos alone */
const ANDROID_13 = 33;

/** Whether the app may save a video on the phone. If not, the person is told what he can do. */
export async function requestDownloadPermission(): Promise<boolean> {
  const permission = isIos
    ? 'iosPhotos'
    : phoneInfo.apiLevel >= ANDROID_13
      ? 'READ_MEDIA_VIDEO'
      : 'WRITE_EXTERNAL_STORAGE';
  const [answer] = await permissions.request([permission]);
  if (answer === 'denied' && !isIos)
    DialogCustom.SimpleDialog(translate('videos.refused'), translate('videos.refusedText'));
  if (answer === 'blocked')
    DialogCustom.SimpleDialog(
      translate('videos.blocked'),
      translate(isIos ? 'videos.blockedIos' : 'videos.blockedText'),
    );
  return answer === 'granted';
}
