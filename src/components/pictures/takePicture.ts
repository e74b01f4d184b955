import { confirm } from '../../app/messages/alert';
import { translate } from '../../app/texts/translate';
import { pictures } from '../../platform/pictures';
import type { PictureSize } from '../../platform/pictures/types';

/** Lets the user take a picture. Returns its local URL, or null if they cancel. */
export const takePicture = (size: PictureSize) =>
  pictures.take(size, () =>
    confirm({
      title: translate('lastPhoto.question'),
      message: translate('lastPhoto.reason'),
      ok: translate('lastPhoto.use'),
      cancel: translate('lastPhoto.takeNew'),
    }),
  );
