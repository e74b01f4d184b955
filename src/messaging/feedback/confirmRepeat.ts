import { confirm } from '../../app/messages/alert';
import { translate } from '../../app/texts/translate';

/** Asks whether to send a message again. Users can't see whether it has arrived, so the app can't decide this. */
export const confirmRepeat = () =>
  confirm({
    title: translate('feedback.repeat'),
    message: translate('feedback.unconfirmed'),
    ok: translate('feedback.sendAgain'),
    cancel: translate('feedback.dontRepeat'),
  });
